/*
 * Builds the JSON text of matchmaking, status, profile and funnel events, each with a fixed
 * number. The methods only put their arguments in order and pass them to OfPlayer or
 * OfInstallation, which set one or two places in front for the tracking module to fill. Nothing is
 * sent here; the caller gets the text.
 */
using static Zell.Clankers.Tracking.JsonUtil;

namespace Zell.ClankersClient;

/// <summary>The game's own events. Who reads them finds their values by place, so the order of each stays.</summary>
public static class AutoCompletingBuilder
{
    /// <summary>
    /// With time 100 and funnel 7 the text is
    /// {"ver":2,"id":8200000,"params":[0,100,7],"fill":["coreUserId",null,null]}.
    /// </summary>
    public static string CK_MT_RequestMatch(long clientTimeSeconds, long funnelId) => OfPlayer(8200000, clientTimeSeconds, funnelId);

    /// <summary>
    /// A missing ticket is written as null and keeps its place.
    /// </summary>
    public static string CK_MT_Ticket(long clientTimeSeconds, long funnelId, string? ticketId) =>
        OfPlayer(8200003, clientTimeSeconds, funnelId, ticketId);

    public static string CK_MT_MatchFound(long clientTimeSeconds, long funnelId, string? ticketId) =>
        OfPlayer(8200004, clientTimeSeconds, funnelId, ticketId);

    public static string CK_MT_Connected(long clientTimeSeconds, long funnelId, long matchId) =>
        OfPlayer(8200006, clientTimeSeconds, funnelId, matchId);

    public static string CK_MT_GameStart(long clientTimeSeconds, long funnelId, long matchId, string? teamId) =>
        OfPlayer(8200008, clientTimeSeconds, funnelId, matchId, teamId);

    /// <summary>
    /// The first places equal those of CK_MT_GameStart: player 0, time 1, funnel 2, match 3, team
    /// 4; the results follow at 5.
    /// </summary>
    public static string CK_MT_GameEnd(long clientTimeSeconds, long funnelId, long matchId, string? teamId, string? results) =>
        OfPlayer(8200011, clientTimeSeconds, funnelId, matchId, teamId, results);

    /// <summary>
    /// The reason is written before the metric, although the parameters come the other way round.
    /// Callers pass no time.
    /// </summary>
    public static string CK_Status_Info(
        long funnelId, string? profileName, string? configurationVersion, string? sceneConfiguration, string? sceneConfigurationVersion,
        string? cpuStatus, string? gpuStatus, string? thermalStatus, float metric, string? reason, string? scene, string? extraInfo) =>
        OfInstallation(
            8200013, funnelId, profileName, configurationVersion, sceneConfiguration, sceneConfigurationVersion, cpuStatus, gpuStatus,
            thermalStatus, reason, metric, scene, extraInfo);

    public static string CK_Profile_Info(
        long funnelId, string? profileName, string? configurationVersion, string? sceneConfiguration, string? sceneConfigurationVersion,
        string? conditionName, string? scene, string? extraInfo) =>
        OfInstallation(
            8200014, funnelId, profileName, configurationVersion, sceneConfiguration, sceneConfigurationVersion, conditionName, scene,
            extraInfo);

    /// <summary>
    /// The funnel's id is text here, while the match events take a number.
    /// </summary>
    public static string CKCustomFunnel(
        long clientTimeSeconds, string? funnelName, string? funnelId, string? checkpoint, int checkpointOrdinal, string? extraInfo) =>
        OfInstallation(8200016, clientTimeSeconds, funnelName, funnelId, checkpoint, checkpointOrdinal, extraInfo);

    /// <summary>
    /// Goes through OfInstallation, unlike the other CK_MT events, so the time stands at place 2
    /// rather than 1.
    /// </summary>
    public static string CK_MT_MatchMakingError(
        long clientTimeSeconds, long funnelId, long ticketId, long matchId, int reason, string? message) =>
        OfInstallation(8200017, clientTimeSeconds, funnelId, ticketId, matchId, reason, message);
}
