using System.Collections;
using Orvane.Core;
using Orvane.Injection;
using Zell.Clankers.Matches;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Clankers.Ui;
using Zell.Debugging;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;
using static Zell.Clankers.Matches.MultiplayerContext;
using static Zell.Clankers.Tracking.MatchFlowTracking;

namespace Zell.Clankers.Road;

/// <summary>
/// A match, from its first load to its end. Behind the closed curtain it waits until everything and everybody is here; then it follows
/// the game mode until there is a reason to leave: <see cref="MatchExit"/>.
/// </summary>
public sealed class LevelState : CKStateLogicBehaviour
{
    private const float ConnectionStepTimeout = 20;

    private LevelHalcyonRunner halcyonRunner = null!;
    private ITransitionView transitionView = null!;
    private BasicGameStateNotifier basicGameStateNotifier = null!;
    private MultiplayerContext multiplayerContext = null!;
    private ServerInfo serverInfo = null!;
    private MatchTracking tracking = null!;
    private MatchExit exit = null!;

    /// <summary>Only on a server.</summary>
    private HostedMatch? hostedMatch;
    private float timeWaitingForConnectionStep;
    private bool isLeaving;

    /// <summary>The way out, where somebody looks at the match: a button that leads back, and a key "Home" for developers.</summary>
    public ContentReference<SceneObject> display = new("");

    /// <summary>When the sessions were made, in seconds of the game.</summary>
    public double? BeganAt { get; private set; }

    [Inject]
    public void DoInject(
        LevelHalcyonRunner runner,
        ITransitionView transition,
        BasicGameStateNotifier gameState,
        MultiplayerContext context,
        ServerInfo server,
        MatchTracking matchTracking,
        MatchExit matchExit)
    {
        (halcyonRunner, transitionView, basicGameStateNotifier) = (runner, transition, gameState);
        (multiplayerContext, serverInfo, tracking, exit) = (context, server, matchTracking, matchExit);
    }

    public void ExitButtonClicked() => ExitGameplay();

    public void ExitGameplay() => Leave(Ending.Left);

    /// <summary>Begins anew at once.</summary>
    public void Reload() => StateSendSignal("Reload");

    [CMDCommand("Lets more bots play, where one plays for the player")]
    public void AddAIPlayer(int numAIPlayers)
    {
        for (var i = 0; i < numAIPlayers; i++)
        {
            halcyonRunner.AddAIPlayer();
        }
    }

    /// <summary>Measures for some seconds how the level runs; the results can be sent afterwards.</summary>
    [CMDCommand("Measures the level; the result is sent with SendLastPerformanceTestData")]
    public IEnumerator StartPerformanceTest(string testId, float numberOfSeconds, string buildId) =>
        tracking.StartPerformanceTest(testId, numberOfSeconds, buildId);

    protected override void InjectContext(ContextId contextId) => base.InjectContext(ContextId.GamePlay);

    protected override void OnStateEnter(int inPortIndex)
    {
        if (serverInfo.StartServer)
        {
            hostedMatch = ContextRoot.GetContainerByIdentifier(ContextId.GamePlay).Resolve<HostedMatch>();
        }
        else
        {
            ShowWayOut();
        }

        basicGameStateNotifier.ChangeGameState(BasicGameStateNotifier.GameStates.Loading);
        tracking.BeginLoading();
        this.StartSafeStepRoutine(Play(), EndOfPlay);
    }

    protected override void OnStateExit(int? exitPoint) => EndMatch();

    /// <summary>No state exits when the program ends.</summary>
    protected override void OnDestroy() => EndMatch();

    private static bool IsLoading(IHcSession session) =>
        session.IsInitialised && (session.AssetManager.BlockSimulation || session.AssetManager.LoadingAssetTagMask != 0);

    private void EndMatch()
    {
        tracking?.End();
        halcyonRunner?.Dispose();
    }

    private void ShowWayOut()
    {
        var wayOut = Runtime.Current.Content.Instantiate(display, Owner).Now();
        var leave = wayOut.GetInChildren<LeavePrompt>()!;
        leave.Clicked += ExitGameplay;
        leave.isKeyForFingers = ServerConfiguration.IsAmongPlayers;
        transitionView.SetWayOut(ExitGameplay);
    }

    private void EndOfPlay(Exception? exception)
    {
        if (exception is not null)
        {
            EngineLog.Error("The match can't go on.", exception);
            Leave(Ending.Broken, exception.Message);
        }
    }

    private IEnumerator Play()
    {
        BeganAt = Runtime.Current.Time.Now;
        halcyonRunner.Initialize();
        hostedMatch?.Begin();
        if (halcyonRunner.ClientSessionState is { } client)
        {
            yield return WaitForOthers(
                "Connecting...", "Timeout connecting to dgs", () => client.Client is { ClientStatus: HcNetworkClientStatus.Connected });
            if (CanGoOn())
            {
                tracking.OnConnected();
            }
        }

        while (CanGoOn() && IsLoading(halcyonRunner.ClientSession!))
        {
            transitionView.SetMessage("Loading...");
            yield return null;
        }

        if (CanGoOn() && halcyonRunner.ClientSession!.GetSessionState<GamemodeSimulationState>() is { } gamemode)
        {
            gamemode.GamemodeStateChanged += OnClientGamemodeStateChanged;
            OnClientGamemodeStateChanged(gamemode.CurrentGamemodeState);
            yield return WaitForOthers(
                "Waiting for players...", "Connection Timed out", () => gamemode.CurrentGamemodeState is not (GamemodeState.None or GamemodeState.Waiting));
        }

        if (CanGoOn() && halcyonRunner.ServerSession is { } server)
        {
            yield return WaitForServer(server);
        }

        if (!CanGoOn())
        {
            yield break;
        }

        if (!IsOnlyServer)
        {
            transitionView.SetWayOut(null);
            exit.IsCurtainOpen = true;
            yield return transitionView.TransitionOut();
        }

        tracking.Begin();
        basicGameStateNotifier.ChangeGameState(BasicGameStateNotifier.GameStates.InGame);
        if (hostedMatch is not null)
        {
            StartRoutine(IsForOneMatch ? hostedMatch.WaitForEnd() : hostedMatch.WaitForRequestToEnd());
        }

        for (var shown = -1; CanGoOn();)
        {
            if (IsOnlyServer && halcyonRunner.ServerSessionState!.Server is { ConnectedClientCount: var count } && count != shown)
            {
                shown = count;
                transitionView.SetMessage($"Server on port {multiplayerContext.DesiredServerEndPoint.Port}, {count} playing");
            }

            yield return null;
        }
    }

    /// <summary>A server in a window shows nothing of the match: the curtain stays closed and tells who is there.</summary>
    private bool IsOnlyServer => hostedMatch is null && !multiplayerContext.HasPlayer;

    /// <summary>Such a server ends with its match.</summary>
    private bool IsForOneMatch => multiplayerContext.DesiredConnectionMode.HasFlag(ConnectionMode.MultiplayServer);

    /// <summary>Whether the server may go because the match is at its end.</summary>
    private bool IsMatchOver => halcyonRunner.ClientSession?.GetSessionState<GamemodeSimulationState>() is { IsOver: true };

    private IEnumerator WaitForOthers(string message, string failure, Func<bool> areHere)
    {
        timeWaitingForConnectionStep = 0;
        while (CanGoOn() && !areHere())
        {
            if (timeWaitingForConnectionStep > ConnectionStepTimeout)
            {
                tracking.Fail(ErrorType.Timeout, failure);
                Leave(Ending.Broken, failure);
                yield break;
            }

            // For how long a silent server is called, the client's session knows.
            if (halcyonRunner.ClientSessionState is not { IsServerHeard: false })
            {
                timeWaitingForConnectionStep += Runtime.Current.Time.DeltaTime;
            }

            transitionView.SetMessage(halcyonRunner.ClientSessionState is { IsCallingInVain: true } ? LevelHalcyonRunner.NoAnswer : message);
            yield return null;
        }
    }

    private IEnumerator WaitForServer(IHcSession server)
    {
        while (CanGoOn() && IsLoading(server))
        {
            yield return null;
        }

        if (server.GetSessionState<GamemodeSimulationState>() is { } gamemode)
        {
            gamemode.GamemodeStateChanged += OnServerGamemodeStateChanged;
            OnServerGamemodeStateChanged(gamemode.CurrentGamemodeState);
        }
    }

    /// <summary>Leaves if the server is gone, or something is missing without which there is no match.</summary>
    private bool CanGoOn()
    {
        if (isLeaving)
        {
            return false;
        }

        if (halcyonRunner.ServerSessionState is { HasFailedToListen: true })
        {
            Leave(Ending.Broken, $"The server can't listen on port {multiplayerContext.DesiredServerEndPoint.Port}.");
        }
        else if (halcyonRunner.WhyServerIsLost is { } reason)
        {
            if (basicGameStateNotifier.CurrentState == BasicGameStateNotifier.GameStates.Loading)
            {
                tracking.Fail(ErrorType.ConnectionError, "Error connecting to dgs");
            }

            Leave(IsMatchOver ? Ending.Over : Ending.Broken, reason);
        }
        else if (halcyonRunner.ClientSessionState is { IsLineBack: true })
        {
            Leave(Ending.Interrupted);
        }
        else if (halcyonRunner.HasFailed)
        {
            Leave(Ending.Broken, "Something is missing without which the match can't go on.");
        }

        return !isLeaving;
    }

    private void OnClientGamemodeStateChanged(GamemodeState state)
    {
        tracking.OnClientGamemodeStateChanged(state);
        if (state == GamemodeState.Exit)
        {
            Leave(Ending.Over);
        }
    }

    /// <summary>A server among friends begins the next match, unless it was told to end.</summary>
    private void OnServerGamemodeStateChanged(GamemodeState state)
    {
        hostedMatch?.OnServerGamemodeStateChanged(state);
        if (state == GamemodeState.Exit && !IsForOneMatch && !multiplayerContext.HasPlayer)
        {
            Leave(hostedMatch is { IsEnding: true } ? Ending.Left : Ending.Over);
        }
    }

    /// <summary>Only the first reason counts.</summary>
    private void Leave(Ending ending, string? reason = null)
    {
        if (!isLeaving)
        {
            isLeaving = true;
            StartRoutine(exit.Leave(ending, ending == Ending.Broken ? reason ?? "" : "", StateSendSignal));
        }
    }
}
