using System.Collections;
using System.Globalization;
using Orvane.Core;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Services;

/// <summary>Reports of a match server about how far its players came.</summary>
public interface IClankersTrackingSecureApiWrapper
{
    /// <summary>A player has arrived.</summary>
    IPromise<VoidResult> DgsStart(long coreUserId, long funnelId, long matchId);

    /// <summary>The match has begun for a player.</summary>
    IPromise<VoidResult> DgsGameStart(long coreUserId, long funnelId, long matchId, string teamId);
}

public sealed class ClankersTrackingSecureApiWrapper(IClankersTrackingSecureApi api) : IClankersTrackingSecureApiWrapper
{
    // A backend that starts anew is back by then.
    private const float SecondsToNextTry = 5;

    private static readonly Log<ClankersTrackingSecureApiWrapper> Log = new();

    public IPromise<VoidResult> DgsStart(long coreUserId, long funnelId, long matchId)
    {
        var now = DateTimeOffset.UtcNow.ToUnixTimeSeconds();
        Log.Info("DGS Tracking: " + string.Format(
            CultureInfo.InvariantCulture,
            "{{ ClientTimeSeconds : {0}, CoreUserId : {1}, FunnelId : {2}, MatchId : {3} }}",
            now, coreUserId, funnelId, matchId));
        return TryTwice(() => api.CK_MT_DGS_Start(new CK_MT_DGS_StartRequestDto
        {
            CoreUserId = coreUserId, ClientTimeSeconds = now, FunnelId = funnelId, MatchId = matchId, Properties = "",
        }));
    }

    public IPromise<VoidResult> DgsGameStart(long coreUserId, long funnelId, long matchId, string teamId)
    {
        var now = DateTimeOffset.UtcNow.ToUnixTimeSeconds();
        Log.Info("DGS Tracking: " + string.Format(
            CultureInfo.InvariantCulture,
            "{{ ClientTimeSeconds : {0}, CoreUserId : {1}, FunnelId : {2}, MatchId : {3}, TeamId : {4} }}",
            now, coreUserId, funnelId, matchId, teamId));
        return TryTwice(() => api.CK_MT_DGS_GameStart(new CK_MT_DGS_GameStartRequestDto
        {
            CoreUserId = coreUserId, ClientTimeSeconds = now, FunnelId = funnelId, MatchId = matchId, TeamId = teamId,
        }));
    }

    private static Promise<VoidResult> TryTwice(Func<IPromise<VoidResult>> post)
    {
        var result = new Promise<VoidResult>();
        post().Finished(result.Resolve, _ => StaticLifecycleHub.GetInstance().StartStepRoutine(TryAgain(post, result)));
        return result;
    }

    private static IEnumerator TryAgain(Func<IPromise<VoidResult>> post, Promise<VoidResult> result)
    {
        yield return new WaitSeconds(SecondsToNextTry);
        post().Finished(result.Resolve, result.Reject);
    }
}

/// <summary>Stands where nobody may speak for a match.</summary>
public sealed class ClankersTrackingSecureApiWrapperMock : IClankersTrackingSecureApiWrapper
{
    public IPromise<VoidResult> DgsStart(long coreUserId, long funnelId, long matchId) => throw new NotImplementedException();

    public IPromise<VoidResult> DgsGameStart(long coreUserId, long funnelId, long matchId, string teamId) => throw new NotImplementedException();
}
