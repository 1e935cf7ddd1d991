using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Services;
using Zell.Clankers.Start;
using Zell.Clankers.Ui;

namespace Zell.Clankers.Road;

/// <summary>The player's vehicles as cards.</summary>
public sealed class VehicleCollectionIdleState : CKStateLogic
{
    /// <summary>How many places the collection has.</summary>
    public const int VehiclesAmount = 9;

    private InventoryManager inventoryManager = null!;
    private MetaConfigManager metaConfigManager = null!;
    private VehicleManager vehicleManager = null!;
    private ILocalPersistenceManager localPersistenceManager = null!;
    private CollectionSelection collectionSelection = null!;
    private VehicleCollectionView vehicleCollectionView = null!;
    private CollectionBottomBarView collectionBottomBarView = null!;
    private AcrossScreensBackgroundTimelines acrossScreensBackgroundTimelines = null!;
    private MetaTopHudView metaTopHudView = null!;
    private CurrentAnimationsPlaying currentAnimationsPlaying = null!;

    [Inject]
    public void DoInject(
        InventoryManager inventoryManager,
        MetaConfigManager metaConfigManager,
        VehicleManager vehicleManager,
        ILocalPersistenceManager localPersistenceManager,
        CollectionSelection collectionSelection,
        VehicleCollectionView vehicleCollectionView,
        CollectionBottomBarView collectionBottomBarView,
        AcrossScreensBackgroundTimelines acrossScreensBackgroundTimelines,
        MetaTopHudView metaTopHudView,
        CurrentAnimationsPlaying currentAnimationsPlaying)
    {
        this.inventoryManager = inventoryManager;
        this.metaConfigManager = metaConfigManager;
        this.vehicleManager = vehicleManager;
        this.localPersistenceManager = localPersistenceManager;
        this.collectionSelection = collectionSelection;
        this.vehicleCollectionView = vehicleCollectionView;
        this.collectionBottomBarView = collectionBottomBarView;
        this.acrossScreensBackgroundTimelines = acrossScreensBackgroundTimelines;
        this.metaTopHudView = metaTopHudView;
        this.currentAnimationsPlaying = currentAnimationsPlaying;
    }

    protected override void InjectContext(ContextId contextId) => base.InjectContext(ContextId.Collection);

    protected override void OnStateEnter(int inPortIndex)
    {
        if (Owner.GetInputName(inPortIndex) == "Init")
        {
            FillCollection();
            vehicleCollectionView.PlayInAnimation(currentAnimationsPlaying, () =>
            {
                AddListeners();
                vehicleCollectionView.TurnTo(collectionSelection.vehicleIdSelectedInCollection);
            });
        }
        else
        {
            AddListeners();
        }

        collectionBottomBarView.SetCurrentState(CollectionViewState.Vehicles);
        foreach (var locked in Enum.GetValues<CollectionViewState>().Where(state => state != CollectionViewState.Vehicles))
        {
            collectionBottomBarView.LockButton(locked);
        }

        vehicleCollectionView.SetEnableCanvasBackgroundButton(false);
        CollectionStats.Show(vehicleCollectionView, vehicleManager, localPersistenceManager.GetVehiclesSelected().Find(id => id != VehicleId.None));
    }

    protected override void OnStateExit(int? exitPoint) => RemoveListeners();

    private void FillCollection()
    {
        vehicleCollectionView.Clear();
        var records = inventoryManager.GetVehiclesData();
        foreach (var record in records)
        {
            var type = (ItemType)record.Id;
            if (vehicleManager.GetVehicle((int)record.Id) is not { } vehicle)
            {
                UnknownItems.Report(record.Id);
                continue;
            }

            var isSelected = localPersistenceManager.IsVehicleSelected(vehicle.VehicleId);
            if (record.L < metaConfigManager.GetVehicleMaxUpgradeLevel(type) && metaConfigManager.GetVehicleUpgradeConfig(type, record.L) is { } next)
            {
                vehicleCollectionView.AddVehicleToCollection(vehicle, record, next.Up, isSelected);
            }
            else
            {
                vehicleCollectionView.AddVehicleToCollectionMaxLevel(vehicle, record, isSelected);
            }

            vehicleCollectionView.AddHighlightCards(vehicle);
        }

        for (var i = records.Count; i < VehiclesAmount; i++)
        {
            vehicleCollectionView.AddLockedVehicleToCollection();
        }

        metaTopHudView.SetVehiclesAmount(records.Count, VehiclesAmount);
    }

    private void AddListeners()
    {
        metaTopHudView.BackEvent += GoToLobby;
        metaTopHudView.HomeEvent += GoToLobby;
        vehicleCollectionView.OnHighlightCardEvent += HighlightCard;
    }

    private void RemoveListeners()
    {
        (metaTopHudView.BackEvent, metaTopHudView.HomeEvent) = (null, null);
        vehicleCollectionView.OnHighlightCardEvent = null;
    }

    private void HighlightCard(VehicleId vehicleId)
    {
        RemoveListeners();
        collectionSelection.vehicleIdSelectedInCollection = vehicleId;
        StateSendSignal("HighlightVehicle");
    }

    private void GoToLobby()
    {
        RemoveListeners();
        acrossScreensBackgroundTimelines.PlayFromCollectionToLobbyBackgroundAnimation();
        vehicleCollectionView.PlayOutAnimation(currentAnimationsPlaying, () => StateSendSignal("Lobby"));
    }
}
