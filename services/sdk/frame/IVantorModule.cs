namespace Zell.Vantor;

/// <summary>A module of the SDK, as the program sees it.</summary>
public interface IVantorModule : IDisposable
{
    /// <summary>Whether the module was made and is still there.</summary>
    bool IsNativeInstanceAvailable { get; }
}
