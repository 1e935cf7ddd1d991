/*
 * Runs one match as a step routine. Play starts the sessions, waits in turn for connection,
 * loading, players and server, opens the curtain and then watches the match frame by frame.
 * CanGoOn is asked between all these steps and itself starts the leaving when the runner reports a
 * failure. All reasons to leave meet in Leave, which starts Exit just once; Exit closes the
 * curtain and either signals the next state or goes on without a lobby. EndMatch releases the
 * runner when the state exits or its object is destroyed.
 */
using System.Collections;
using Orvane.Core;
using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Matches;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Debugging;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Content;
using Zell.Engine.Devices;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;
using static Zell.Clankers.Matches.MultiplayerContext;
using static Zell.Clankers.Tracking.MatchFlowTracking;

namespace Zell.Clankers.Road;

/// <summary>
/// A match, from its first load to its end. Behind the closed curtain it waits until everything and everybody is here; then it follows
/// the game mode, and closes the curtain again when there is a reason to leave.
/// </summary>
public sealed class LevelState : CKStateLogicBehaviour
{
    /// <summary>
    /// In seconds, for the wait for the connection and again for the wait for players, each counted
    /// from zero.
    /// </summary>
    private const float ConnectionStepTimeout = 20;

    /// <summary>For how long the curtain tells why there is no match.</summary>
    private const float SecondsToRead = 2.5f;

    private const string PlayersEnvironment = "LIVE";

    private LevelHalcyonRunner halcyonRunner = null!;
    private ITransitionView transitionView = null!;
    private BasicGameStateNotifier basicGameStateNotifier = null!;
    private ILocalPersistenceManager localPersistenceManager = null!;
    private MultiplayerContext multiplayerContext = null!;
    private ServerInfo serverInfo = null!;
    private GameOptions options = null!;
    private MatchTracking tracking = null!;

    /// <summary>Only on a server.</summary>
    private HostedMatch? hostedMatch;
    /// <summary>
    /// Shared by the two waits, which run one after the other and each set it to zero first.
    /// </summary>
    private float timeWaitingForConnectionStep;
    /// <summary>
    /// Set by Leave and not set back here; from then on CanGoOn is false and the waiting loops end.
    /// </summary>
    private bool isLeaving;

    /// <summary>Closing the curtain a second time would show what is half loaded behind it.</summary>
    private bool isSeen;

    /// <summary>The way out, where somebody looks at the match: a button that leads back, and a key "Home" for developers.</summary>
    public ContentReference<SceneObject> display = new("");

    /// <summary>When the sessions were made, in seconds of the game.</summary>
    public double? BeganAt { get; private set; }

    [Inject]
    public void DoInject(
        LevelHalcyonRunner runner,
        ITransitionView transition,
        BasicGameStateNotifier gameState,
        ILocalPersistenceManager localPersistence,
        MultiplayerContext context,
        ServerInfo server,
        GameOptions gameOptions,
        MatchTracking matchTracking)
    {
        (halcyonRunner, transitionView, basicGameStateNotifier) = (runner, transition, gameState);
        (localPersistenceManager, multiplayerContext, serverInfo, options) = (localPersistence, context, server, gameOptions);
        tracking = matchTracking;
    }

    public void ExitButtonClicked() => ExitGameplay();

    public void ExitGameplay() => Leave(Ending.Left);

    /// <summary>Begins anew at once.</summary>
    public void Reload() => StateSendSignal("Reload");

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
        // An exception inside Play reaches EndOfPlay and becomes a broken ending.
        this.StartSafeStepRoutine(Play(), EndOfPlay);
    }

    protected override void OnStateExit(int? exitPoint) => EndMatch();

    /// <summary>No state exits when the program ends.</summary>
    protected override void OnDestroy() => EndMatch();

    /// <summary>
    /// A session that is not initialised counts as not loading, and its asset manager is not
    /// touched.
    /// </summary>
    private static bool IsLoading(IHcSession session) =>
        session.IsInitialised && (session.AssetManager.BlockSimulation || session.AssetManager.LoadingAssetTagMask != 0);

    /// <summary>
    /// Counts only a first touch that has just begun, so a finger still held down from before does
    /// not.
    /// </summary>
    private static bool WasAnythingPressed(InputDevices devices) =>
        devices.Keyboard.WasAnyPressed || (devices.Touches.Count > 0 && devices.Touches[0].Phase == TouchPhase.Began);

    /// <summary>
    /// Can run on exit and again on destruction, and also before injection has filled the fields,
    /// hence the null checks. Both calls must bear being repeated.
    /// </summary>
    private void EndMatch()
    {
        tracking?.End();
        halcyonRunner?.Dispose();
    }

    private void ShowWayOut()
    {
        var wayOut = Runtime.Current.Content.Instantiate(display, Owner).Now();
        // The content behind display must have a button that leads back and a child "Home", or
        // this method throws.
        wayOut.GetAllInChildren<Button>().Find(button => button.LeadsBack)!.Clicked += ExitGameplay;
        var environment = ConfigurationProvider.Instance?.GetConfiguration<ServerConfiguration>()?.Environment;
        // With no configuration the environment is null, which differs from "LIVE", so "Home" is
        // shown.
        wayOut.Transform.Find("Home")!.Owner.SetActive(environment != PlayersEnvironment);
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
            yield return WaitForConnection(client);
            // The wait also ends when the match is being left, so its end alone doesn't mean that
            // there is a connection.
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
            // Subscribes first and then passes on the present state by hand, since a state reached
            // earlier raises no event any more.
            gamemode.GamemodeStateChanged += OnClientGamemodeStateChanged;
            OnClientGamemodeStateChanged(gamemode.CurrentGamemodeState);
            yield return WaitForPlayers(gamemode);
        }

        if (CanGoOn() && halcyonRunner.ServerSession is { } server)
        {
            yield return WaitForServer(server);
        }

        // Exit is already running by now, so there is nothing left to do here.
        if (!CanGoOn())
        {
            yield break;
        }

        if (!IsOnlyServer)
        {
            transitionView.SetWayOut(null);
            // Set before the curtain opens, so that leaving while it opens closes it again.
            isSeen = true;
            yield return transitionView.TransitionOut();
        }

        tracking.Begin();
        // From here on CanGoOn no longer books a lost server as a connection error.
        basicGameStateNotifier.ChangeGameState(BasicGameStateNotifier.GameStates.InGame);
        if (hostedMatch is not null)
        {
            // Runs beside the loop below: a server for one match waits for its end, another for a
            // request to end.
            StartRoutine(IsForOneMatch ? hostedMatch.WaitForEnd() : hostedMatch.WaitForRequestToEnd());
        }

        // Starts at -1 so that a count of 0 is shown too. Asking CanGoOn each frame is what
        // notices a lost server during the match.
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
    private bool IsOnlyServer =>
        !serverInfo.StartServer && (multiplayerContext.DesiredConnectionMode & (ConnectionMode.SinglePlayer | ConnectionMode.Client)) == 0;

    /// <summary>Such a server ends with its match.</summary>
    private bool IsForOneMatch => multiplayerContext.DesiredConnectionMode.HasFlag(ConnectionMode.MultiplayServer);

    /// <summary>Whether the server may go because the match is at its end.</summary>
    private bool IsMatchOver => halcyonRunner.ClientSession?.GetSessionState<GamemodeSimulationState>()
        is { CurrentGamemodeState: GamemodeState.Outro or GamemodeState.Exit };

    private IEnumerator WaitForConnection(MultiplayerClientSessionState client)
    {
        timeWaitingForConnectionStep = 0;
        while (CanGoOn() && client.Client is not { ClientStatus: HcNetworkClientStatus.Connected })
        {
            // With frames of 0.5 seconds, 40 of them make 20, which still passes; the next makes
            // 20.5 and ends the wait.
            if (timeWaitingForConnectionStep > ConnectionStepTimeout)
            {
                // Noted before Leave, because the routine that Leave starts ends the tracking.
                tracking.Fail(ErrorType.Timeout, "Timeout connecting to dgs");
                Leave(Ending.Broken, "Timeout connecting to dgs");
                yield break;
            }

            timeWaitingForConnectionStep += Runtime.Current.Time.DeltaTime;
            transitionView.SetMessage("Connecting...");
            yield return null;
        }
    }

    private IEnumerator WaitForPlayers(GamemodeSimulationState gamemode)
    {
        timeWaitingForConnectionStep = 0;
        // "None or Waiting" is a single pattern, so CanGoOn guards both states.
        while (CanGoOn() && gamemode.CurrentGamemodeState is GamemodeState.None or GamemodeState.Waiting)
        {
            if (timeWaitingForConnectionStep > ConnectionStepTimeout)
            {
                tracking.Fail(ErrorType.Timeout, "Connection Timed out");
                Leave(Ending.Broken, "Connection Timed out");
                yield break;
            }

            timeWaitingForConnectionStep += Runtime.Current.Time.DeltaTime;
            transitionView.SetMessage("Waiting for players...");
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
            // As with the client, the present state is passed on by hand after subscribing.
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

        // The first case that applies gives the reason, and a call may thus start the leaving by
        // itself.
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

            // A server that goes during Outro or Exit is a normal end, and Leave then drops the
            // reason.
            Leave(IsMatchOver ? Ending.Over : Ending.Broken, reason);
        }
        else if (halcyonRunner.HasFailed)
        {
            Leave(Ending.Broken, "Something is missing without which the match can't go on.");
        }

        // Read again, because a Leave above has just changed it.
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
        // A server for one match is not left from here; its end comes through WaitForEnd, started
        // in Play.
        if (state == GamemodeState.Exit && !IsForOneMatch && (hostedMatch is not null || IsOnlyServer))
        {
            Leave(hostedMatch is { IsEnding: true } ? Ending.Left : Ending.Over);
        }
    }

    /// <summary>Only the first reason counts.</summary>
    private void Leave(Ending ending, string? reason = null)
    {
        if (!isLeaving)
        {
            // Set before the routine starts, so that a further Leave from within it does nothing.
            isLeaving = true;
            StartRoutine(Exit(ending, ending == Ending.Broken ? reason ?? "" : ""));
        }
    }

    private IEnumerator Exit(Ending ending, string reason)
    {
        if (serverInfo.StartServer && ending == Ending.Broken)
        {
            EngineLog.Error(reason);
        }
        else if (ending == Ending.Broken)
        {
            EngineLog.Warning(reason);
        }

        transitionView.SetWayOut(null);
        transitionView.SetMessage(reason);
        // A curtain that was never opened is still closed and only gets the message.
        if (isSeen)
        {
            yield return transitionView.TransitionIn(reason);
        }

        tracking.End();
        // A server in a window skips the lobby only after a finished match; if it breaks, it takes
        // the path below unless the options lead past the menus.
        if (serverInfo.StartServer || options.IsPastMenus || (IsOnlyServer && ending == Ending.Over))
        {
            yield return GoOnWithoutLobby(ending);
            yield break;
        }

        // Only a broken ending has a reason, so other endings go on without a pause.
        if (reason.Length > 0)
        {
            yield return new WaitSeconds(SecondsToRead);
        }

        StateSendSignal(localPersistenceManager.GetGameModeSelected() == GamemodeIdentifier.FreeRoam ? "PlaygroundEnd" : "MatchEnd");
    }

    private IEnumerator GoOnWithoutLobby(Ending ending)
    {
        if (ending == Ending.Over)
        {
            Reload();
            yield break;
        }

        var mustRead = ending == Ending.Broken && !serverInfo.StartServer;
        // The button changes the captured variable, which the loop reads again each frame. A
        // server and a player who left start with false and don't wait.
        transitionView.SetWayOut(() => mustRead = false, "OK");
        while (mustRead && !WasAnythingPressed(Runtime.Current.Devices))
        {
            yield return null;
        }

        // Code 0 tells of a wanted end, 1 of a broken one.
        Runtime.Current.End(ending == Ending.Left ? 0 : 1);
    }

    /// <summary>
    /// Without a lobby, Over begins the match anew, while Left and Broken end the program.
    /// </summary>
    private enum Ending
    {
        Over,
        Left,
        Broken,
    }
}
