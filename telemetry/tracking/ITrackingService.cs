namespace Zell.Clankers.Tracking;

/// <summary>Where the game's events go.</summary>
public interface ITrackingService
{
    /// <param name="data">An event as JSON.</param>
    void TrackEvent(string data);

    /// <summary>Whole seconds since 1970.</summary>
    long GetCurrentTimeInSeconds();

    /// <summary>A name for steps that belong together.</summary>
    string CreateFunnelId();
}
