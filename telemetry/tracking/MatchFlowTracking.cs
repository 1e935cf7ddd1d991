using Zell.Clankers.Simulation;
using Zell.ClankersClient;

namespace Zell.Clankers.Tracking;

/// <summary>Tells how far players get from asking for a match to its end.</summary>
public sealed class MatchFlowTracking(ITrackingService trackingService)
{
    /// <summary>Why a match didn't come about.</summary>
    public enum ErrorType
    {
        Unknown = -1,
        CanceledByUser = 0,
        Timeout = 1,
        ConnectionError = 2,
    }

    private long Now => trackingService.GetCurrentTimeInSeconds();

    public static string TeamToTrackingString(TeamComponent.Team team) => team switch
    {
        TeamComponent.Team.TeamA => "A",
        TeamComponent.Team.TeamB => "B",
        _ => "None",
    };

    public static string GamemodeResultToTrackingString(GamemodeResult result) => result switch
    {
        GamemodeResult.Win => "2",
        GamemodeResult.Lose => "1",
        GamemodeResult.TeamAWin => "A",
        GamemodeResult.TeamBWin => "B",
        GamemodeResult.Draw => "0",
        _ => "None",
    };

    public void RequestMatch(long funnelId) => Track(AutoCompletingBuilder.CK_MT_RequestMatch(Now, funnelId));

    public void Ticket(long funnelId, string? ticketId) => Track(AutoCompletingBuilder.CK_MT_Ticket(Now, funnelId, ticketId));

    public void MatchFound(long funnelId, string? ticketId) => Track(AutoCompletingBuilder.CK_MT_MatchFound(Now, funnelId, ticketId));

    public void Connected(long funnelId, string? ticketId, long matchId) => Track(AutoCompletingBuilder.CK_MT_Connected(Now, funnelId, matchId));

    public void GameStart(long funnelId, long matchId, string? teamId) =>
        Track(AutoCompletingBuilder.CK_MT_GameStart(Now, funnelId, matchId, teamId));

    public void GameEnd(long funnelId, long matchId, string? teamId, string? results) =>
        Track(AutoCompletingBuilder.CK_MT_GameEnd(Now, funnelId, matchId, teamId, results));

    /// <param name="funnelId">The search that failed.</param>
    /// <param name="ticketId">Its ticket; the event only says whether there was one.</param>
    /// <param name="matchId">Its match; 0 if there was none yet.</param>
    /// <param name="reason">An <see cref="ErrorType"/>.</param>
    /// <param name="message">More about it.</param>
    public void Error(long funnelId, string? ticketId, long matchId, int reason, string? message) => Track(
        AutoCompletingBuilder.CK_MT_MatchMakingError(Now, funnelId, string.IsNullOrEmpty(ticketId) ? 0 : 1, matchId, reason, message));

    private void Track(string data) => trackingService.TrackEvent(data);
}
