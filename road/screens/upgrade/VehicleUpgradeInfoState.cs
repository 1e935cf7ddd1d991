using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Start;
using Zell.Clankers.Ui;

namespace Zell.Clankers.Road;

/// <summary>Tells of the vehicle that is looked at.</summary>
public sealed class VehicleUpgradeInfoState : CKStateLogic
{
    private VehicleUpgradeView vehicleUpgradeView = null!;
    private VehicleUpgradeInfoView vehicleUpgradeInfoView = null!;
    private AcrossScreensBackgroundTimelines acrossScreensBackgroundTimelines = null!;
    private VehicleManager vehicleManager = null!;
    private CollectionSelection collectionSelection = null!;
    private MetaTopHudView metaTopHudView = null!;
    private CurrentAnimationsPlaying currentAnimationsPlaying = null!;

    [Inject]
    public void DoInject(
        VehicleUpgradeView vehicleUpgradeView,
        VehicleUpgradeInfoView vehicleUpgradeInfoView,
        AcrossScreensBackgroundTimelines acrossScreensBackgroundTimelines,
        VehicleManager vehicleManager,
        CollectionSelection collectionSelection,
        MetaTopHudView metaTopHudView,
        CurrentAnimationsPlaying currentAnimationsPlaying)
    {
        this.vehicleUpgradeView = vehicleUpgradeView;
        this.vehicleUpgradeInfoView = vehicleUpgradeInfoView;
        this.acrossScreensBackgroundTimelines = acrossScreensBackgroundTimelines;
        this.vehicleManager = vehicleManager;
        this.collectionSelection = collectionSelection;
        this.metaTopHudView = metaTopHudView;
        this.currentAnimationsPlaying = currentAnimationsPlaying;
    }

    protected override void InjectContext(ContextId contextId) => base.InjectContext(ContextId.VehicleUpgrade);

    protected override void OnStateEnter(int inPortIndex)
    {
        if (vehicleManager.GetVehicle(collectionSelection.vehicleIdSelectedInCollection) is { } vehicle)
        {
            vehicleUpgradeInfoView.SetVehicleData(vehicle);
        }

        vehicleUpgradeInfoView.SetVisibleCanvas(true);
        vehicleUpgradeInfoView.PlayInAnimation(currentAnimationsPlaying, AddListeners);
    }

    protected override void OnStateExit(int? exitPoint)
    {
        RemoveListeners();
        vehicleUpgradeInfoView.SetVisibleCanvas(false);
    }

    private void AddListeners()
    {
        vehicleUpgradeInfoView.CloseEvent += Close;
        metaTopHudView.BackEvent += GoBack;
        metaTopHudView.HomeEvent += GoHome;
    }

    private void RemoveListeners()
    {
        vehicleUpgradeInfoView.CloseEvent -= Close;
        metaTopHudView.BackEvent -= GoBack;
        metaTopHudView.HomeEvent -= GoHome;
    }

    private void Close()
    {
        RemoveListeners();
        vehicleUpgradeInfoView.PlayOutAnimation(currentAnimationsPlaying, () => StateSendSignal("Close"));
    }

    private void GoBack()
    {
        acrossScreensBackgroundTimelines.PlayFromVehicleUpgradeToCollectionBackgroundAnimation();
        Leave("Back");
    }

    private void GoHome()
    {
        acrossScreensBackgroundTimelines.PlayFromCollectionToLobbyBackgroundAnimation();
        Leave("Lobby");
    }

    private void Leave(string port)
    {
        RemoveListeners();
        vehicleUpgradeInfoView.SetVisibleCanvas(false);
        vehicleUpgradeView.PlayOutAnimation(currentAnimationsPlaying, () => StateSendSignal(port));
    }
}
