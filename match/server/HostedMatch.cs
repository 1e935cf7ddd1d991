using System.Collections;
using Zell.Clankers.Services;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tracking;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;
using Zell.Halcyon.Net;
using static Zell.Clankers.Matches.MultiplayerContext;

namespace Zell.Clankers.Matches;

/// <summary>
/// What a server does around its match: it says when players can join, keeps whoever gave it the match informed, and knows when the
/// match is over.
/// </summary>
public sealed class HostedMatch(
    LevelHalcyonRunner runner,
    MultiplayerContext context,
    ServerProcess process,
    SlackService slackService,
    IClankersMatchSecureApiWrapper matchApi,
    IClankersTrackingSecureApiWrapper trackingApi)
{
    // How long it waits, in seconds, for a first player, and after the last one or the end.
    private const float NeverAnyClientsWaitTime = 15;
    private const float NormalExitWaitTime = 5;

    private const int ResultsAreLost = 3;

    private readonly MatchReport report = new(matchApi, slackService);

    /// <summary>Until when those may come back who have lost their line, by their own numbers.</summary>
    private readonly Dictionary<long, double> missing = [];

    private int port;
    private bool isLoaded;

    private bool IsSomebodyMissing => missing.Keys.Any(IsMissing);

    /// <summary>Whether somebody keeps account of this match, and can be called.</summary>
    private bool HasBackend => context.IsAuthenticatedMatch && JsonRpcApiFactory.IsInitialized;

    private IReadOnlyList<AuthenticatedPlayerData> Players =>
        context.DedicatedServerConfiguration?.ServerConfig.PlayerAuthentications ?? [];

    /// <summary>Whether no further match may begin.</summary>
    public bool IsEnding => process.IsEnding;

    /// <summary>Follows the server of the runner, which has just been made.</summary>
    public void Begin()
    {
        var server = runner.ServerSessionState!;
        server.Listening += listeningPort =>
        {
            port = listeningPort;
            TellReady();
        };
        server.ClientConnected += (id, player) =>
        {
            missing.Remove(player.playerConfig.uniquePlayerId);
            slackService.Post($"Client connected. (net id = {id} | user data = {player})");
            TellArrival(player.playerConfig.uniquePlayerId);
        };
        server.ClientDisconnected += (id, reason) =>
        {
            slackService.Post($"Client disconnected. (net id = {id})");
            if (reason == HcNetDisconnectReason.LostConnection)
            {
                missing[server.GetPlayerUniqueIdFromClientNetworkId(id)] = Runtime.Current.Time.Now + LostLine.SecondsToReturn;
            }
        };
    }

    public void OnServerGamemodeStateChanged(GamemodeState state)
    {
        if (state is GamemodeState.Outro or GamemodeState.Exit)
        {
            Report();
        }
        else if (state == GamemodeState.Playing && HasBackend)
        {
            TellStart();
        }
    }

    /// <summary>Steps until a server for one match has nothing more to do; then it ends the program.</summary>
    public IEnumerator WaitForEnd()
    {
        isLoaded = true;
        TellReady();
        yield return WaitForDgsExitDecision(NeverAnyClientsWaitTime, NormalExitWaitTime);
        Report();
        while (report.IsPending)
        {
            yield return null;
        }

        yield return new WaitSeconds(1);
        slackService.Post("Server is shutting down...", true);
        Runtime.Current.End(report.HasFailed ? ResultsAreLost : 0);
    }

    /// <summary>Steps of a server among friends: told to stop, it ends as soon as nobody plays.</summary>
    public IEnumerator WaitForRequestToEnd()
    {
        isLoaded = true;
        TellReady();
        while (!process.IsEnding || runner.ServerSessionState!.Server is { ConnectedClientCount: > 0 })
        {
            yield return null;
        }

        Runtime.Current.End();
    }

    private bool IsMissing(long uniqueId) => missing.GetValueOrDefault(uniqueId) > Runtime.Current.Time.Now;

    private IEnumerator WaitForDgsExitDecision(float neverAnyClientsWaitTime, float normalExitWaitTime)
    {
        var gamemode = runner.ServerSession!.GetSessionState<GamemodeSimulationState>();
        var hadClients = false;
        for (var timeLeft = neverAnyClientsWaitTime; timeLeft > 0;)
        {
            if (runner.ServerSessionState!.Server is { ConnectedClientCount: > 0 } || IsSomebodyMissing)
            {
                timeLeft = hadClients ? timeLeft : normalExitWaitTime;
                hadClients = true;
                if (gamemode is not { CurrentGamemodeState: GamemodeState.Exit })
                {
                    timeLeft = normalExitWaitTime;
                    yield return null;
                    continue;
                }
            }

            timeLeft -= Runtime.Current.Time.DeltaTime;
            yield return null;
        }
    }

    private void Report()
    {
        if (context.IsAuthenticatedMatch)
        {
            report.Post(runner, context, IsMissing);
        }
    }

    /// <summary>The backend sends the players as soon as it reads that the server is ready, so it must know the match by then.</summary>
    private void TellReady()
    {
        if (port == 0 || !isLoaded || process.IsReady)
        {
            return;
        }

        if (!HasBackend)
        {
            process.SayReady(port);
            return;
        }

        var request = new ClankersInitMatchRequestDto
        {
            P = [.. Players.Select(player => new ClankersInitMatchRequestPlayerDto { Id = player.CoreUserId, FId = player.FunnelId })],
        };
        matchApi.InitMatch(request).Finished(
            _ => process.SayReady(port),
            exception =>
            {
                EngineLog.Warning($"The backend did not take the match: {exception.Message}");
                process.SayReady(port);
            });
    }

    private void TellArrival(long uniqueId)
    {
        if (HasBackend && Players.FirstOrDefault(player => IdOf(player) == uniqueId) is { } player)
        {
            trackingApi.DgsStart(player.CoreUserId, player.FunnelId, context.AuthenticatedMatchId).Finished(null, NoteFailure);
        }
    }

    private void TellStart()
    {
        var rules = runner.ServerSession!.GetSessionState<SimulationSessionState>()!;
        foreach (var player in Players)
        {
            if (IdOf(player) is not 0 and var uniqueId && rules.GetPlayerIdFromUniqueId(uniqueId) is not 0 and var playerId)
            {
                var team = MatchFlowTracking.TeamToTrackingString(rules.GetTeamForPlayerId(playerId));
                trackingApi.DgsGameStart(player.CoreUserId, player.FunnelId, context.AuthenticatedMatchId, team).Finished(null, NoteFailure);
            }
        }
    }

    /// <summary>0 for somebody who has not come yet.</summary>
    private long IdOf(AuthenticatedPlayerData player) =>
        runner.ServerSessionState!.TryGetPlayerUniqueIdFromAuthToken(player.Token, out var uniqueId) ? uniqueId : 0;

    private static void NoteFailure(Exception exception) => EngineLog.Warning($"The backend took no report: {exception.Message}");
}
