using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Services;
using Zell.Clankers.Start;
using Zell.Clankers.Ui;

namespace Zell.Clankers.Road;

/// <summary>A vehicle and its next level, which parts and coins buy.</summary>
public sealed class VehicleUpgradeIdleState : CKStateLogic
{
    private CollectionSelection collectionSelection = null!;
    private VehicleManager vehicleManager = null!;
    private InventoryManager inventoryManager = null!;
    private MetaConfigManager metaConfigManager = null!;
    private ProductsManager productsManager = null!;
    private WaitingForServerView waitingForServerView = null!;
    private VehicleUpgradeView vehicleUpgradeView = null!;
    private VehicleUpgradeInfoView vehicleUpgradeInfoView = null!;
    private AcrossScreensBackgroundTimelines acrossScreensBackgroundTimelines = null!;
    private MetaTopHudView metaTopHudView = null!;
    private CurrentAnimationsPlaying currentAnimationsPlaying = null!;
    private VehicleMetaViewProvider vehicleMetaViewProvider = null!;
    private LobbyViewProvider lobbyViewProvider = null!;
    private Purchase purchase = null!;

    [Inject]
    public void DoInject(
        CollectionSelection collectionSelection,
        VehicleManager vehicleManager,
        InventoryManager inventoryManager,
        MetaConfigManager metaConfigManager,
        ProductsManager productsManager,
        WaitingForServerView waitingForServerView,
        VehicleUpgradeView vehicleUpgradeView,
        VehicleUpgradeInfoView vehicleUpgradeInfoView,
        AcrossScreensBackgroundTimelines acrossScreensBackgroundTimelines,
        MetaTopHudView metaTopHudView,
        CurrentAnimationsPlaying currentAnimationsPlaying,
        VehicleMetaViewProvider vehicleMetaViewProvider,
        LobbyViewProvider lobbyViewProvider)
    {
        this.collectionSelection = collectionSelection;
        this.vehicleManager = vehicleManager;
        this.inventoryManager = inventoryManager;
        this.metaConfigManager = metaConfigManager;
        this.productsManager = productsManager;
        this.waitingForServerView = waitingForServerView;
        this.vehicleUpgradeView = vehicleUpgradeView;
        this.vehicleUpgradeInfoView = vehicleUpgradeInfoView;
        this.acrossScreensBackgroundTimelines = acrossScreensBackgroundTimelines;
        this.metaTopHudView = metaTopHudView;
        this.currentAnimationsPlaying = currentAnimationsPlaying;
        this.vehicleMetaViewProvider = vehicleMetaViewProvider;
        this.lobbyViewProvider = lobbyViewProvider;
        purchase = new Purchase(productsManager, inventoryManager, waitingForServerView);
    }

    protected override void InjectContext(ContextId contextId) => base.InjectContext(ContextId.VehicleUpgrade);

    protected override void OnStateEnter(int inPortIndex)
    {
        lobbyViewProvider.GetLobbyView()?.Set3DVisible(false);
        SetInfo(collectionSelection.vehicleIdSelectedInCollection);
        vehicleUpgradeView.vehicleMetaView.SetVisible(true);
        vehicleUpgradeView.vehicleMetaView.AddVehicle(vehicleMetaViewProvider.GetVehicle(collectionSelection.vehicleIdSelectedInCollection));
        vehicleUpgradeInfoView.SetVisibleCanvas(false);
        if (Owner.GetInputName(inPortIndex) == "Init")
        {
            vehicleUpgradeView.PlayInAnimation(currentAnimationsPlaying, AddListeners);
        }
        else
        {
            AddListeners();
        }
    }

    protected override void OnStateExit(int? exitPoint)
    {
        RemoveListeners();
        purchase.Cancel();
    }

    private void SetInfo(VehicleId vehicleId)
    {
        if (vehicleManager.GetVehicle(vehicleId) is not { } vehicle
            || UpgradeOffer.Of(vehicle, inventoryManager, metaConfigManager) is not { } offer)
        {
            return;
        }

        metaTopHudView.SetCoins(inventoryManager.GetCoins());
        UpgradeScreen.Show(vehicleUpgradeView, vehicle, offer, inventoryManager.GetCoins());
    }

    private void AddListeners()
    {
        metaTopHudView.BackEvent += GoBack;
        metaTopHudView.HomeEvent += GoHome;
        vehicleUpgradeView.UpgradeEvent += Upgrade;
        vehicleUpgradeView.InfoEvent += ShowInfo;
    }

    private void RemoveListeners()
    {
        (metaTopHudView.BackEvent, metaTopHudView.HomeEvent) = (null, null);
        (vehicleUpgradeView.UpgradeEvent, vehicleUpgradeView.InfoEvent) = (null, null);
    }

    /// <summary>Of all that the garage sells, only the next level of this vehicle.</summary>
    private void Upgrade()
    {
        if (vehicleManager.GetVehicle(collectionSelection.vehicleIdSelectedInCollection) is not { } vehicle)
        {
            return;
        }

        var level = LevelOf(vehicle);
        var nextLevel = productsManager.GetProducts(ClankersPlacements.GARAGE)?.Products
            .Find(product => product.Contents.Exists(item => item.T == ClankersProductItemType.VehicleLevel && item.Id == vehicle.vehicleItemType));
        purchase.Begin(
            new ClankersProductDataDto { Placement = (int)ClankersPlacements.GARAGE, Products = nextLevel is null ? [] : [nextLevel] },
            new Purchase.Order("Upgrading...", "The upgrade didn't work. Please try again.", () => LevelOf(vehicle) > level, ShowUpgrade));
    }

    private int? LevelOf(Vehicle vehicle) => inventoryManager.GetVehicleData((ItemType)vehicle.vehicleItemType)?.L;

    private void ShowUpgrade()
    {
        waitingForServerView.SetVisible(false);
        SetInfo(collectionSelection.vehicleIdSelectedInCollection);
        RemoveListeners();
        vehicleUpgradeView.StartRoutine(vehicleUpgradeView.PlayVehicleUpgradeAnimation(currentAnimationsPlaying, AddListeners));
        acrossScreensBackgroundTimelines.PlayVehicleUpgradeBackgroundAnimation();
    }

    private void ShowInfo()
    {
        RemoveListeners();
        StateSendSignal("Info");
    }

    private void GoBack()
    {
        RemoveListeners();
        acrossScreensBackgroundTimelines.PlayFromVehicleUpgradeToCollectionBackgroundAnimation();
        vehicleUpgradeView.PlayOutAnimation(currentAnimationsPlaying, () => StateSendSignal("Back"));
    }

    private void GoHome()
    {
        RemoveListeners();
        acrossScreensBackgroundTimelines.PlayFromVehicleUpgradeToHomeAnimation();
        vehicleUpgradeView.PlayOutAnimation(currentAnimationsPlaying, () => StateSendSignal("Lobby"));
    }
}
