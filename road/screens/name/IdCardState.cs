using System.Collections;
using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Services;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Clankers.Tracking;
using Zell.Clankers.Ui;
using Zell.Constants;
using Zell.Debugging;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Road;

/// <summary>Asks a new player for a name, and goes on once it is accepted and the card has swung away.</summary>
public sealed class IdCardState : CKStateLogicBehaviour
{
    public IdCardView view = null!;

    private ILocalPersistenceManager localPersistenceManager = null!;
    private PlayerAccountManager playerAccountManager = null!;
    private ITransitionView transitionView = null!;
    private BasicGameStateNotifier basicGameStateNotifier = null!;
    private InstallFunnelManager installFunnelManager = null!;
    private CKPerformanceTrackingManager performanceTrackingManager = null!;
    private WaitingForServerView waitingForServerView = null!;
    private VehicleMetaViewProvider vehicleMetaViewProvider = null!;
    private PilotMetaViewProvider pilotMetaViewProvider = null!;
    private Routine? leaving;
    private string playerName = "";
    private bool animationFinished;
    private bool serverResponded;

    [Inject]
    public void DoInject(
        ILocalPersistenceManager localPersistenceManager,
        PlayerAccountManager playerAccountManager,
        ITransitionView transitionView,
        BasicGameStateNotifier basicGameStateNotifier,
        InstallFunnelManager installFunnelManager,
        WaitingForServerView waitingForServerView)
    {
        this.localPersistenceManager = localPersistenceManager;
        this.playerAccountManager = playerAccountManager;
        this.transitionView = transitionView;
        this.basicGameStateNotifier = basicGameStateNotifier;
        this.installFunnelManager = installFunnelManager;
        this.waitingForServerView = waitingForServerView;
    }

    [Inject]
    public void DoInjectModels(VehicleMetaViewProvider vehicleMetaViewProvider, PilotMetaViewProvider pilotMetaViewProvider) =>
        (this.vehicleMetaViewProvider, this.pilotMetaViewProvider) = (vehicleMetaViewProvider, pilotMetaViewProvider);

    [Inject]
    public void DoInjectTracking(CKPerformanceTrackingManager performanceTrackingManager) =>
        this.performanceTrackingManager = performanceTrackingManager;

    /// <summary>Nobody has to know what a name may hold: it is taken as others will see it, if they see anything of it.</summary>
    public void ValidateName(string name)
    {
        var clean = PlayerName.Clean(name);
        view.SetOkButtonVisible(clean.Length > 0);
        view.SetProblem("");
        playerName = clean.Length > 0 ? clean : playerName;
    }

    public void OnOk()
    {
        if (PlayerName.Clean(view.inputField.Text).Length == 0)
        {
            return;
        }

        installFunnelManager.TrackFunnelCheckPoint(InstallFunnelManager.InstallFunnelCheckPoint.NameSetCorrectly);
        localPersistenceManager.SetPlayerName(playerName);
        view.SetOkButtonVisible(false);
        leaving = StartRoutine(view.ResumeTimeline());
        playerAccountManager.SetPlayerName(playerName);
    }

    public void Exit() => StateSendSignal("Lobby");

    /// <summary>Goes on without a name.</summary>
    [CMDCommand("Goes to the lobby")]
    public IEnumerator GoToLobby()
    {
        yield return transitionView.TransitionIn();
        Exit();
    }

    protected override void InjectContext(ContextId contextId) => base.InjectContext(ContextId.Meta);

    protected override void OnStateEnter(int inPortIndex)
    {
        view.NameChangedEvent = ValidateName;
        view.OnAnimationFinished = OnAnimationFinished;
        playerAccountManager.OnPlayerNameSet += OnNameSet;
        playerAccountManager.OnPlayerNameSetFailed += OnNameRefused;
        (animationFinished, serverResponded) = (false, false);
        view.SuggestName(FakePlayerNames.Names[Random.Shared.Next(FakePlayerNames.Names.Count)]);
        LoadNextScreen();
        StartRoutine(OpenCurtain());
    }

    /// <summary>By the time that the player has a name, the lobby has its models.</summary>
    private void LoadNextScreen()
    {
        pilotMetaViewProvider.GetPilot(pilotMetaViewProvider.GetPilotsIdList()[0]);
        foreach (var vehicle in localPersistenceManager.GetVehiclesSelected().Where(id => id != VehicleId.None))
        {
            vehicleMetaViewProvider.GetVehicle(vehicle);
        }
    }

    protected override void OnStateExit(int? exitPoint) => StopListening();

    protected override void OnDestroy() => StopListening();

    private void StopListening()
    {
        if (playerAccountManager is not null)
        {
            playerAccountManager.OnPlayerNameSet -= OnNameSet;
            playerAccountManager.OnPlayerNameSetFailed -= OnNameRefused;
        }
    }

    private IEnumerator OpenCurtain()
    {
        yield return transitionView.TransitionOut();
        performanceTrackingManager.StopLoadingTimeMeasurement(EnginePerformanceMetricContextId.MAIN_SCENE, "");

        // Nobody takes a name that he hasn't seen.
        view.OkEvent = OnOk;
        view.BeginWriting();
        basicGameStateNotifier.ChangeGameState(BasicGameStateNotifier.GameStates.IdCard);
        installFunnelManager.TrackFunnelCheckPoint(InstallFunnelManager.InstallFunnelCheckPoint.IdCardShown);
    }

    private void OnAnimationFinished()
    {
        animationFinished = true;
        if (!serverResponded)
        {
            waitingForServerView.SetMessage("Saving your name...");
            waitingForServerView.SetVisible(true);
        }

        ExitWhenDone();
    }

    private void OnNameSet()
    {
        serverResponded = true;
        ExitWhenDone();
    }

    /// <summary>The card comes back and says why, even if it was still on its way out.</summary>
    private void OnNameRefused(ErrorResult error)
    {
        if (error.ErrorType != ErrorType.RPC_ERROR)
        {
            return;
        }

        leaving?.Stop();
        (animationFinished, serverResponded) = (false, false);
        waitingForServerView.SetVisible(false);
        view.Return();
        view.SetProblem("That name can't be used. Try another one.");
        view.SetOkButtonVisible(true);
    }

    private void ExitWhenDone()
    {
        if (animationFinished && serverResponded)
        {
            waitingForServerView.SetVisible(false);
            Exit();
        }
    }
}
