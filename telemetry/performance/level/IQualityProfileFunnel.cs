namespace Zell.Clankers.Tracking;

/// <summary>Knows which picture quality a measurement belongs to.</summary>
public interface IQualityProfileFunnel
{
    /// <summary>Nothing before the first choice of a quality.</summary>
    string? GetQualityProfileFunnelId();
}
