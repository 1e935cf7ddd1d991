namespace Zell.Vantor;

/// <summary>Tells the backend that the program is used.</summary>
public interface ILifecycleTracking : IVantorModule
{
    void OnAppStart(
        string buildString, string referrer, string channelId, ref AppClientModuleVersion appClientModuleVersions, uint appClientModuleCount);

    void OnAppGotFocus();
}

/// <summary>A part of the program and its version, as texts that the SDK reads; zero for none.</summary>
public record struct AppClientModuleVersion(nint name, nint version);
