using System.Globalization;
using Zell.Clankers.Services;
using Zell.Debugging;
using Zell.Engine.Diagnostics;
using Zell.Vantor;

namespace Zell.Clankers.Tracking;

/// <summary>Hands each event on. Developers who have opened their menu find it in the log, too; others have no use for that.</summary>
public sealed class VantorTrackingService(ITracking tracking, IdentityManager identityManager) : ITrackingService
{
    public void TrackEvent(string data)
    {
        if (DebugMembers.Current.WereShown)
        {
            EngineLog.Info($"Tracking: {{ coreuserid:{identityManager.GetCoreUserId()}}}, {data}");
        }

        tracking.TrackEvent(data);
    }

    public long GetCurrentTimeInSeconds() => DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    public string CreateFunnelId() => string.Create(CultureInfo.InvariantCulture, $"{GetCurrentTimeInSeconds()}{identityManager.GetCoreUserId()}");
}
