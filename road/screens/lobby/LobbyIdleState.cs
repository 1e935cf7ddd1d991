using System.Collections;
using Orvane.Core;
using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Services;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Clankers.Tracking;
using Zell.Clankers.Ui;
using Zell.Debugging;
using Zell.Constants;

namespace Zell.Clankers.Road;

/// <summary>The first screen. It shows what the player has, and leads to all others and into a match.</summary>
public sealed class LobbyIdleState : CKStateLogic
{
    private const string InputFromLoad = "InputFromLoad";

    private LobbyView view = null!;
    private VehicleMetaViewProvider vehicleMetaViewProvider = null!;
    private PilotMetaViewProvider pilotMetaViewProvider = null!;
    private ILocalPersistenceManager localPersistenceManager = null!;
    private CollectionSelection collectionSelection = null!;
    private VehicleManager vehicleManager = null!;
    private GamemodeManager gamemodeManager = null!;
    private InventoryManager inventoryManager = null!;
    private LobbyToGameplayConfigurator lobbyToGameplayConfigurator = null!;
    private BasicGameStateNotifier basicGameStateNotifier = null!;
    private ITransitionView uiTransitionView = null!;
    private MetaConfigManager metaConfigManager = null!;
    private AcrossScreensBackgroundTimelines acrossScreensBackgroundTimelines = null!;
    private MetaTopHudView metaTopHudView = null!;
    private MatchmakingPassword matchmakingPassword = null!;
    private CKPerformanceTrackingManager performanceTrackingManager = null!;
    private InstallFunnelManager installFunnelManager = null!;
    private ToyBoxPurchase toyBoxPurchase = null!;
    private WaitingForServerView waitingForServerView = null!;
    private readonly RefillTimer refillTimer = new();

    /// <summary>Who looks for a match finds only players of the same group.</summary>
    public int CurrentMatchmakingPassword
    {
        get => (int)matchmakingPassword.Get();
        set => matchmakingPassword.Set((MatchmakingPassword.Value)value);
    }

    [Inject]
    public void DoInject(
        LobbyView view,
        VehicleMetaViewProvider vehicleMetaViewProvider,
        PilotMetaViewProvider pilotMetaViewProvider,
        ILocalPersistenceManager localPersistenceManager,
        CollectionSelection collectionSelection,
        VehicleManager vehicleManager,
        GamemodeManager gamemodeManager,
        InventoryManager inventoryManager,
        LobbyToGameplayConfigurator lobbyToGameplayConfigurator,
        BasicGameStateNotifier basicGameStateNotifier,
        ITransitionView uiTransitionView,
        MetaConfigManager metaConfigManager,
        ProductsManager productsManager,
        WaitingForServerView waitingForServerView,
        AcrossScreensBackgroundTimelines acrossScreensBackgroundTimelines,
        MetaTopHudView metaTopHudView,
        MatchmakingPassword matchmakingPassword)
    {
        this.view = view;
        this.vehicleMetaViewProvider = vehicleMetaViewProvider;
        this.pilotMetaViewProvider = pilotMetaViewProvider;
        this.localPersistenceManager = localPersistenceManager;
        this.collectionSelection = collectionSelection;
        this.vehicleManager = vehicleManager;
        this.gamemodeManager = gamemodeManager;
        this.inventoryManager = inventoryManager;
        this.lobbyToGameplayConfigurator = lobbyToGameplayConfigurator;
        this.basicGameStateNotifier = basicGameStateNotifier;
        this.uiTransitionView = uiTransitionView;
        this.metaConfigManager = metaConfigManager;
        this.acrossScreensBackgroundTimelines = acrossScreensBackgroundTimelines;
        this.metaTopHudView = metaTopHudView;
        this.matchmakingPassword = matchmakingPassword;
        this.waitingForServerView = waitingForServerView;
        toyBoxPurchase = new ToyBoxPurchase(productsManager, inventoryManager, vehicleManager, waitingForServerView, view);
    }

    [Inject]
    public void DoInjectTracking(CKPerformanceTrackingManager performanceTrackingManager, InstallFunnelManager installFunnelManager) =>
        (this.performanceTrackingManager, this.installFunnelManager) = (performanceTrackingManager, installFunnelManager);

    /// <summary>Buys the opening of a box; the way there follows once it is paid.</summary>
    public void PurchaseToyBox() => toyBoxPurchase.Begin(GoToOpenToyBox);

    /// <summary>For scripts, which don't know which screen the program begins with.</summary>
    [CMDCommand("Goes to the lobby")]
    public void GoToLobby()
    {
    }

    [CMDCommand("Goes to the lobby of developers")]
    public void GoToDevsLobby()
    {
        RemoveListeners();
        StateSendSignal("DevsLobby");
    }

    protected override void InjectContext(ContextId contextId) => base.InjectContext(ContextId.Meta);

    protected override void OnStateEnter(int inPortIndex)
    {
        ShowVehicles();
        view.AddPilot(pilotMetaViewProvider.GetPilot(pilotMetaViewProvider.GetPilotsIdList()[0]));
        metaTopHudView.SetPlayerName(localPersistenceManager.GetPlayerName());
        var mode = localPersistenceManager.GetGameModeSelected();
        view.SetGameMode(mode, gamemodeManager.GetGamemodeConfiguration(gamemodeManager.GetGamemodeIndex(mode))?.titleKey ?? "");
        ShowInventory();
        inventoryManager.OnInventoryUpdated += ShowInventory;
        view.toyBoxOpening.ClosedEvent = ShowCoins;

        // Perhaps a match was paid meanwhile, and the bag's clock has gone on.
        inventoryManager.UpdateInventory();
        metaTopHudView.ShowDevsLobby();
        view.SetCanvasVisible(true);
        view.Set3DVisible(true);
        view.PlayInAnimation(AddListeners);
        var isCurtainClosed = Owner.GetInputName(inPortIndex) == InputFromLoad;
        if (isCurtainClosed)
        {
            StaticLifecycleHub.GetInstance().StartStepRoutine(OpenCurtain());
        }
        else
        {
            basicGameStateNotifier.ChangeGameState(BasicGameStateNotifier.GameStates.Lobby);
        }

        if (localPersistenceManager.TakeWarning(mayTry: isCurtainClosed))
        {
            waitingForServerView.SetError("Nothing can be saved here. Is the disk full?");
            waitingForServerView.SetVisible(true);
        }

        performanceTrackingManager.StartPerformanceRecording(EnginePerformanceMetricContextId.LOBBY, 0);
    }

    protected override void OnStateUpdate()
    {
        // Whoever is asked whether to end the program must see that.
        view.SetLeaveEnable(view.OnPlayEvent is not null && !uiTransitionView.IsTransitionActive());
        if (refillTimer.Update(out var seconds))
        {
            view.cogbitsBagView.SetTimer(seconds);
            if (seconds == 0)
            {
                inventoryManager.UpdateInventory();
            }
        }
    }

    protected override void OnStateExit(int? exitPoint)
    {
        inventoryManager.OnInventoryUpdated -= ShowInventory;
        view.toyBoxOpening.ClosedEvent = null;
        RemoveListeners();
        toyBoxPurchase.Cancel();
        view.RemovePilot();
        view.RemoveVehicles();
        metaTopHudView.HideDevsLobby();
        performanceTrackingManager.StopPerformanceRecording(EnginePerformanceMetricContextId.LOBBY);
    }

    /// <summary>Nobody sees an empty stage.</summary>
    private IEnumerator OpenCurtain()
    {
        while (view is { IsAlive: true, IsLoading: true })
        {
            yield return null;
        }

        yield return uiTransitionView.TransitionOut();
        performanceTrackingManager.StopLoadingTimeMeasurement(EnginePerformanceMetricContextId.MAIN_SCENE, "");
        basicGameStateNotifier.ChangeGameState(BasicGameStateNotifier.GameStates.Lobby);
    }

    /// <summary>What nobody knows, or what the player doesn't own, leaves its place empty.</summary>
    private void ShowVehicles()
    {
        var selected = localPersistenceManager.GetVehiclesSelected();
        var hasVehicle = false;
        for (var slot = 0; slot < view.GetMaxVehiclesOnScreen(); slot++)
        {
            var id = selected.ElementAtOrDefault(slot);
            if (id != VehicleId.None
                && vehicleManager.GetVehicle(id) is { } vehicle
                && inventoryManager.GetVehicleData((ItemType)vehicle.vehicleItemType) is { } record)
            {
                view.AddVehicle(slot, vehicle.vehicleName, record.L, IsLastLevel(record), vehicleMetaViewProvider.GetVehicle(id), GoToVehicleCollectionWithSelection);
                hasVehicle = true;
            }
            else
            {
                view.AddVehiclePlusButton(slot, GoToVehicleCollectionWithSelection);
            }
        }

        view.SetPlayButtonEnable(hasVehicle);
    }

    private bool IsLastLevel(ClankersVehicleDto record) => record.L >= metaConfigManager.GetVehicleMaxUpgradeLevel((ItemType)record.Id);

    private void ShowInventory()
    {
        var cogbits = inventoryManager.GetCogbits();
        var fullBag = metaConfigManager.GetCogbitsMaxCap();
        view.SetCogbitsBagInfo(cogbits.Cm, fullBag, cogbits.Rf);
        view.SetToyBoxInfo(cogbits.A, metaConfigManager.GetCogbitsNeededPerToyBox(), inventoryManager.GetToyBoxes());
        ShowCoins();
        view.cogbitsBagView.SetTimerVisible(cogbits.Cm < fullBag);
        refillTimer.Start(cogbits.Cm < fullBag ? cogbits.Rf : null);
    }

    /// <summary>What was in a toy box counts once it has been seen.</summary>
    private void ShowCoins()
    {
        if (!toyBoxPurchase.IsRunning && !view.toyBoxOpening.IsOpen)
        {
            metaTopHudView.SetCoins(inventoryManager.GetCoins());
        }
    }

    private void AddListeners()
    {
        view.OnPlayEvent += SetUpMatch;
        metaTopHudView.OnSettingsEvent += GoToSettings;
        metaTopHudView.OnDevsLobbyEvent += GoToDevsLobby;
        view.OnToyBoxEvent += PressToyBox;
        view.OnVehicleCollectionEvent += GoToVehicleCollection;
        view.OnGameModeEvent += GoToGameModeSelection;
        lobbyToGameplayConfigurator.AllSetUpEvent += GoToPlay;
    }

    /// <summary>On the way out Escape no longer means the program.</summary>
    private void RemoveListeners()
    {
        view.SetLeaveEnable(false);
        (view.OnPlayEvent, view.OnToyBoxEvent, view.OnVehicleCollectionEvent, view.OnGameModeEvent) = (null, null, null, null);
        (metaTopHudView.OnSettingsEvent, metaTopHudView.OnDevsLobbyEvent) = (null, null);
        lobbyToGameplayConfigurator.AllSetUpEvent -= GoToPlay;
    }

    /// <summary>The curtain closes; nothing else can be pressed from now on.</summary>
    private void SetUpMatch()
    {
        RemoveListeners();
        lobbyToGameplayConfigurator.AllSetUpEvent += GoToPlay;
        installFunnelManager.TrackFunnelCheckPoint(InstallFunnelManager.InstallFunnelCheckPoint.PlayButtonClicked);
        lobbyToGameplayConfigurator.DoSetup();
    }

    private void GoToPlay() =>
        Leave(localPersistenceManager.GetGameModeSelected() == GamemodeIdentifier.FreeRoam ? "Playground" : "Play");

    private void GoToSettings() => Leave("Settings");

    /// <summary>Without a box to open, the key only shows how far the next one is.</summary>
    private void PressToyBox()
    {
        if (inventoryManager.GetToyBoxes() > 0)
        {
            PurchaseToyBox();
        }
    }

    /// <summary>The lobby goes and comes unseen, behind the waiting view and then the box.</summary>
    private void GoToOpenToyBox()
    {
        waitingForServerView.Cover();
        Leave("OpenToyBox");
    }

    private void GoToVehicleCollection() => GoToCollectionFor(-1);

    private void GoToVehicleCollectionWithSelection(int slot)
    {
        // The vehicles' keys know nothing of the others: they count only while those do.
        if (view.OnVehicleCollectionEvent is not null)
        {
            GoToCollectionFor(slot);
        }
    }

    private void GoToCollectionFor(int slot)
    {
        metaTopHudView.SetVehiclesAmount(inventoryManager.GetVehiclesData().Count, VehicleCollectionIdleState.VehiclesAmount);
        acrossScreensBackgroundTimelines.PlayFromLobbyToCollectionBackgroundAnimation();
        Leave("VehicleCollection", () => collectionSelection.vehicleSelectedLobbyIndex = slot);
    }

    private void GoToGameModeSelection()
    {
        acrossScreensBackgroundTimelines.PlayFromLobbyToGameModesBackgroundAnimation();
        Leave("GameModeSelection");
    }

    private void Leave(string port, Action? onLeft = null)
    {
        RemoveListeners();
        metaTopHudView.HideDevsLobby();
        view.PlayOutAnimation(() =>
        {
            onLeft?.Invoke();
            StateSendSignal(port);
        });
    }
}
