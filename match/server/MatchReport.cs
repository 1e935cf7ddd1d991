using System.Collections;
using System.Diagnostics;
using System.Globalization;
using System.Text;
using Orvane.Core;
using Zell.Clankers.Services;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tracking;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Matches;

/// <summary>Tells the backend how a match went for the players whom it assigned, and tries that for a while.</summary>
public sealed class MatchReport(IClankersMatchSecureApiWrapper matchApi, SlackService slackService)
{
    private const double SecondsToTry = 600;
    private const float LongestPause = 60;

    public bool IsPosted { get; private set; }

    /// <summary>Whether the backend still has to answer.</summary>
    public bool IsPending { get; private set; }

    /// <summary>Whether the backend took no results; then they stand only in the log.</summary>
    public bool HasFailed { get; private set; }

    /// <summary>Takes the results as they are now. Only the first call does anything.</summary>
    /// <param name="runner">Has the match.</param>
    /// <param name="context">Says who should play there.</param>
    /// <param name="isMissing">Whether a player, by his own number, has lost his line but may come back: then he has played to the end.</param>
    public void Post(LevelHalcyonRunner runner, MultiplayerContext context, Func<long, bool> isMissing)
    {
        if (IsPosted)
        {
            return;
        }

        IsPosted = true;
        var gamemode = runner.ServerSession!.GetSessionState<GamemodeSimulationState>();
        if (gamemode is null or { CurrentGamemodeResult: GamemodeResult.None })
        {
            slackService.Post("Reporting match results for match that did not end naturally.", true);
        }

        slackService.Post("Reporting match results...", true);
        var result = gamemode?.CurrentGamemodeResult ?? GamemodeResult.None;
        var request = new ClankersPostMatchResultsRequestDto
        {
            MId = context.AuthenticatedMatchId,
            CTS = DateTimeOffset.UtcNow.ToUnixTimeSeconds(),
        };
        var summary = new StringBuilder()
            .AppendLine(CultureInfo.InvariantCulture, $"Match Id: {context.AuthenticatedMatchId} Result: {result}");
        foreach (var player in context.DedicatedServerConfiguration!.ServerConfig.PlayerAuthentications)
        {
            request.P.Add(Describe(player, runner, result, isMissing, summary));
        }

        if (JsonRpcApiFactory.IsInitialized)
        {
            IsPending = true;
            StaticLifecycleHub.GetInstance().StartStepRoutine(Send(request, summary.ToString()));
        }
        else
        {
            slackService.Post(summary.ToString(), true);
        }
    }

    private static ClankersPostMatchResultsPlayerDto Describe(
        AuthenticatedPlayerData player, LevelHalcyonRunner runner, GamemodeResult gamemodeResult, Func<long, bool> isMissing, StringBuilder summary)
    {
        var session = runner.ServerSession!;
        var server = runner.ServerSessionState!;
        if (!server.TryGetPlayerUniqueIdFromAuthToken(player.Token, out var uniqueId))
        {
            summary.AppendLine(CultureInfo.InvariantCulture, $"Not recorded, never joined: {player.Name} {player.CoreUserId}");
            return new ClankersPostMatchResultsPlayerDto { Id = player.CoreUserId, Team = "None", EmpSt = (int)PlayerEnd.NeverJoined };
        }

        var results = session.GetSessionState<GamemodeResultsSessionState>();
        var playerId = session.GetSessionState<SimulationSessionState>()!.GetPlayerIdFromUniqueId(uniqueId);
        var isHere = playerId > 0 && server.GetRemotePlayer(playerId) is not null;
        var hasFinished = (isHere || isMissing(uniqueId)) && gamemodeResult != GamemodeResult.None;
        var result = hasFinished ? results?.GetResultForPlayer(uniqueId) ?? GamemodeResult.None : GamemodeResult.None;
        summary.AppendLine(
            CultureInfo.InvariantCulture,
            $"{player.Name} {player.CoreUserId} {playerId} {uniqueId} {result} {(hasFinished ? "Finished Match" : "Joined but left early")}");
        return new ClankersPostMatchResultsPlayerDto
        {
            Id = player.CoreUserId,
            Team = MatchFlowTracking.TeamToTrackingString(results?.GetTeamForPlayer(uniqueId) ?? TeamComponent.Team.None),
            IsW = result == GamemodeResult.Win,
            IsL = result == GamemodeResult.Lose,
            IsD = result == GamemodeResult.Draw,
            EmpSt = (int)(hasFinished ? PlayerEnd.Finished : PlayerEnd.LeftEarly),
        };
    }

    /// <summary>A backend that is away for a moment must not cost anybody his coins. It counts a match only once.</summary>
    private IEnumerator Send(ClankersPostMatchResultsRequestDto request, string summary)
    {
        var started = Stopwatch.GetTimestamp();
        for (var pause = 1f; IsPending; pause = Math.Min(2 * pause, LongestPause))
        {
            Exception? failure = null;
            var answer = matchApi.PostMatchResults(request);
            var isAnswered = false;
            answer.Finished(_ => isAnswered = true, exception => (failure, isAnswered) = (exception, true));
            while (!isAnswered)
            {
                yield return null;
            }

            if (failure is null)
            {
                slackService.Post(summary, true);
                IsPending = false;
                yield break;
            }

            slackService.Post($"DGS: Failed to post match results!\n```{failure.Message}```", true);
            if (Stopwatch.GetElapsedTime(started).TotalSeconds + pause > SecondsToTry)
            {
                slackService.Post(summary, true);
                HasFailed = true;
                IsPending = false;
                yield break;
            }

            yield return new WaitSeconds(pause);
        }
    }
}
