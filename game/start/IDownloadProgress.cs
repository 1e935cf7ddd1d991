namespace Zell.Clankers.Start;

/// <summary>Knows how much of what the game fetches is here.</summary>
public interface IDownloadProgress
{
    /// <summary>From 0 to 1.</summary>
    float GetGlobalDownloadProgress();
}
