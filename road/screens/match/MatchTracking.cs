using System.Collections;
using Orvane.Core;
using Zell.Clankers.Accounts;
using Zell.Clankers.Collections;
using Zell.Clankers.Matches;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Clankers.Tracking;
using Zell.Constants;
using Zell.Debugging;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Road;

/// <summary>Tells how a match went, and how it ran on this machine. A server has its own ways to tell.</summary>
public sealed class MatchTracking(
    LevelHalcyonRunner runner,
    LevelManager levelManager,
    MultiplayerContext context,
    ServerInfo serverInfo,
    CKPerformanceTrackingManager performanceTracking,
    LevelPerformanceTestManager levelPerformanceTestManager,
    MatchFlowTracking matchFlowTracking,
    LocalAccount localAccount)
{
    private const float SecondsOfTest = 30;

    private bool performanceTrackingRunning;
    private bool isPaid;
    private Routine? test;

    private TeamComponent.Team Team => runner.LocalPlayer is { } player && runner.ClientSession is { } session
        ? session.GetSessionState<SimulationSessionState>()?.GetTeamForPlayerId(session.GetPlayerId(player)) ?? TeamComponent.Team.None
        : TeamComponent.Team.None;

    /// <summary>From now on the player waits for the match.</summary>
    public void BeginLoading()
    {
        if (!serverInfo.StartServer)
        {
            performanceTracking.StartLoadingTimeMeasurement(EnginePerformanceMetricContextId.GAMEPLAY);
        }
    }

    /// <summary>The server has let the player in.</summary>
    public void OnConnected()
    {
        if (context.IsAuthenticatedMatch)
        {
            matchFlowTracking.Connected(context.ClientFunnelId, context.ClientMatchmakingTicketId, context.AuthenticatedMatchId);
        }
    }

    /// <summary>The match can be seen.</summary>
    public void Begin()
    {
        if (!serverInfo.StartServer)
        {
            performanceTrackingRunning = true;
            performanceTracking.StopLoadingTimeMeasurement(EnginePerformanceMetricContextId.GAMEPLAY, "");
            performanceTracking.StartGamePlayPerformanceRecording(runner.ClientSessionState);
            DebugMembers.Current.Add(this);
        }
    }

    public void OnClientGamemodeStateChanged(GamemodeState state)
    {
        var isAlone = context.DesiredConnectionMode == MultiplayerContext.ConnectionMode.SinglePlayer;
        if (isAlone && !isPaid && state is GamemodeState.Outro or GamemodeState.Exit)
        {
            isPaid = true;
            PayForMatch();
        }

        if (!context.IsAuthenticatedMatch || state is not (GamemodeState.Playing or GamemodeState.Exit))
        {
            return;
        }

        var team = MatchFlowTracking.TeamToTrackingString(Team);
        if (state == GamemodeState.Playing)
        {
            matchFlowTracking.GameStart(context.ClientFunnelId, context.AuthenticatedMatchId, team);
            return;
        }

        var result = runner.ClientSession!.GetSessionState<GamemodeSimulationState>()!.CurrentGamemodeResult;
        matchFlowTracking.GameEnd(
            context.ClientFunnelId, context.AuthenticatedMatchId, team,
            MatchFlowTracking.GamemodeResultToTrackingString(GamemodeComponent.GetLocalResultForPlayerTeam(result, Team)));
    }

    /// <summary>
    /// A player without a backend earns by the matches that he plays alone; nothing where nobody can win. As at a server, he may go as soon
    /// as the match is decided.
    /// </summary>
    private void PayForMatch()
    {
        var result = runner.ClientSession!.GetSessionState<GamemodeSimulationState>()!.CurrentGamemodeResult;
        if (result != GamemodeResult.None)
        {
            localAccount.FinishMatch(GamemodeComponent.GetLocalResultForPlayerTeam(result, Team));
        }
    }

    /// <summary>There is no match, after all.</summary>
    public void Fail(MatchFlowTracking.ErrorType reason, string message)
    {
        if (!serverInfo.StartServer)
        {
            matchFlowTracking.Error(
                context.ClientFunnelId, context.ClientMatchmakingTicketId, context.AuthenticatedMatchId, (int)reason, message);
        }
    }

    /// <summary>In whichever way the match is left.</summary>
    public void End()
    {
        performanceTracking.StopLoadingTimeMeasurement(EnginePerformanceMetricContextId.GAMEPLAY, "No match came of it");
        if (performanceTrackingRunning)
        {
            performanceTrackingRunning = false;
            performanceTracking.StopGamePlayPerformanceRecording();
            DebugMembers.Current.Remove(this);
            test?.Stop();
        }
    }

    [CMDButton("Measure for 30 s", groupPath: LevelPerformanceTestManager.DebugGroup, closeConsoleAfterClick: true)]
    public void TestLevel()
    {
        if (test is not { IsRunning: true })
        {
            test = Runtime.Current.Routines.Start(StartPerformanceTest(levelManager.LevelToPlay, SecondsOfTest, ProgramVersion.Commit));
        }
    }

    /// <inheritdoc cref="LevelPerformanceTestManager.StartLevelPerformanceTest"/>
    public IEnumerator StartPerformanceTest(string testId, float numberOfSeconds, string buildId) =>
        levelPerformanceTestManager.StartLevelPerformanceTest(testId, numberOfSeconds, buildId, runner.ClientSessionState);
}
