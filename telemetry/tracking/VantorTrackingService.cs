using System.Globalization;
using Zell.Clankers.Services;
using Zell.Engine.Diagnostics;
using Zell.Vantor;

namespace Zell.Clankers.Tracking;

/// <summary>Writes each event to the log and hands it on.</summary>
public sealed class VantorTrackingService(ITracking tracking, IdentityManager identityManager) : ITrackingService
{
    public void TrackEvent(string data)
    {
        EngineLog.Info($"Tracking: {{ coreuserid:{identityManager.GetCoreUserId()}}}, {data}");
        tracking.TrackEvent(data);
    }

    public long GetCurrentTimeInSeconds() => DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    public string CreateFunnelId() => string.Create(CultureInfo.InvariantCulture, $"{GetCurrentTimeInSeconds()}{identityManager.GetCoreUserId()}");
}
