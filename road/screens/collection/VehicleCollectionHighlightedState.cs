using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Services;
using Zell.Clankers.Start;
using Zell.Clankers.Ui;

namespace Zell.Clankers.Road;

/// <summary>One card has grown: its vehicle can be put into the lobby or be upgraded.</summary>
public sealed class VehicleCollectionHighlightedState : CKStateLogic
{
    private CollectionSelection collectionSelection = null!;
    private ILocalPersistenceManager localPersistenceManager = null!;
    private VehicleCollectionView vehicleCollectionView = null!;
    private AcrossScreensBackgroundTimelines acrossScreensBackgroundTimelines = null!;
    private VehicleManager vehicleManager = null!;
    private InventoryManager inventoryManager = null!;
    private MetaConfigManager metaConfigManager = null!;
    private MetaTopHudView metaTopHudView = null!;
    private CurrentAnimationsPlaying currentAnimationsPlaying = null!;
    private LobbyViewProvider lobbyViewProvider = null!;
    private VehicleMetaViewProvider vehicleMetaViewProvider = null!;

    [Inject]
    public void DoInjectModels(LobbyViewProvider lobbyViewProvider, VehicleMetaViewProvider vehicleMetaViewProvider) =>
        (this.lobbyViewProvider, this.vehicleMetaViewProvider) = (lobbyViewProvider, vehicleMetaViewProvider);

    [Inject]
    public void DoInject(
        CollectionSelection collectionSelection,
        ILocalPersistenceManager localPersistenceManager,
        VehicleCollectionView vehicleCollectionView,
        AcrossScreensBackgroundTimelines acrossScreensBackgroundTimelines,
        VehicleManager vehicleManager,
        InventoryManager inventoryManager,
        MetaConfigManager metaConfigManager,
        MetaTopHudView metaTopHudView,
        CurrentAnimationsPlaying currentAnimationsPlaying)
    {
        this.collectionSelection = collectionSelection;
        this.localPersistenceManager = localPersistenceManager;
        this.vehicleCollectionView = vehicleCollectionView;
        this.acrossScreensBackgroundTimelines = acrossScreensBackgroundTimelines;
        this.vehicleManager = vehicleManager;
        this.inventoryManager = inventoryManager;
        this.metaConfigManager = metaConfigManager;
        this.metaTopHudView = metaTopHudView;
        this.currentAnimationsPlaying = currentAnimationsPlaying;
    }

    protected override void InjectContext(ContextId contextId) => base.InjectContext(ContextId.Collection);

    protected override void OnStateEnter(int inPortIndex)
    {
        vehicleCollectionView.SetEnableCanvasBackgroundButton(true);
        var chosen = collectionSelection.vehicleIdSelectedInCollection;
        ShowUpgradeText(chosen);
        vehicleCollectionView.HighlightCard(currentAnimationsPlaying, AddListeners, chosen);
    }

    protected override void OnStateExit(int? exitPoint) => RemoveListeners();

    private void ShowUpgradeText(VehicleId id) => vehicleCollectionView.SetUpgradeButtonText(
        id, vehicleManager.GetVehicle(id) is { } vehicle && UpgradeOffer.Of(vehicle, inventoryManager, metaConfigManager)?.IsReady(inventoryManager.GetCoins()) is true);

    private void AddListeners()
    {
        metaTopHudView.BackEvent += GoToLobby;
        metaTopHudView.HomeEvent += GoToLobby;
        vehicleCollectionView.OnBackgroundEvent += GoToList;
        vehicleCollectionView.OnHighlightCardEvent += HighlightAnother;
        vehicleCollectionView.OnVehicleUpgradeEvent += GoToUpgrade;
        vehicleCollectionView.OnVehicleSelectEvent += SelectVehicle;
    }

    private void RemoveListeners()
    {
        (metaTopHudView.BackEvent, metaTopHudView.HomeEvent) = (null, null);
        (vehicleCollectionView.OnBackgroundEvent, vehicleCollectionView.OnHighlightCardEvent) = (null, null);
        (vehicleCollectionView.OnVehicleUpgradeEvent, vehicleCollectionView.OnVehicleSelectEvent) = (null, null);
    }

    private void GoToList()
    {
        RemoveListeners();
        vehicleCollectionView.HideHighlights(currentAnimationsPlaying, () => StateSendSignal("Idle"), VehicleId.None);
    }

    private void HighlightAnother(VehicleId id)
    {
        if (id == collectionSelection.vehicleIdSelectedInCollection)
        {
            return;
        }

        collectionSelection.vehicleIdSelectedInCollection = id;
        ShowUpgradeText(id);
        vehicleCollectionView.HideHighlights(currentAnimationsPlaying, null, id);
        vehicleCollectionView.HighlightCard(currentAnimationsPlaying, null, id);
    }

    private void GoToUpgrade(VehicleId id)
    {
        RemoveListeners();
        collectionSelection.vehicleIdSelectedInCollection = id;

        // The camera flies to this vehicle, not to those of the lobby.
        lobbyViewProvider.GetLobbyView()?.Set3DVisible(false);
        vehicleMetaViewProvider.GetVehicle(id);
        acrossScreensBackgroundTimelines.PlayFromCollectionToVehicleUpgradeBackgroundAnimation();
        vehicleCollectionView.PlayOutAnimation(currentAnimationsPlaying, () => StateSendSignal("UpgradeVehicle"));
    }

    private void SelectVehicle(VehicleId id)
    {
        RemoveListeners();
        LobbyPlaces.Put(localPersistenceManager, id, collectionSelection.vehicleSelectedLobbyIndex);

        // The camera flies back to a free stage, not to those who stood there before.
        lobbyViewProvider.GetLobbyView()?.Set3DVisible(false);
        vehicleCollectionView.SetIsSelectedCard(id, true);
        vehicleCollectionView.HideHighlights(currentAnimationsPlaying, GoToLobby, VehicleId.None);
        CollectionStats.Show(vehicleCollectionView, vehicleManager, id);
    }

    private void GoToLobby()
    {
        RemoveListeners();
        acrossScreensBackgroundTimelines.PlayFromCollectionToLobbyBackgroundAnimation();
        vehicleCollectionView.PlayOutAnimation(currentAnimationsPlaying, () => StateSendSignal("Lobby"));
    }
}
