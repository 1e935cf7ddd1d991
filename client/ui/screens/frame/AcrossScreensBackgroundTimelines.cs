using System.Collections;
using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Start;
using Zell.Engine.Animation;

namespace Zell.Clankers.Ui;

/// <summary>What moves behind the screens while one follows the other: the camera flies, and the top row gets another title.</summary>
public sealed class AcrossScreensBackgroundTimelines : ViewBehaviour
{
    public TimelineDirector lobbyToCollectionBackground = null!;
    public TimelineDirector vehicleUpgradeBackground = null!;
    public TimelineDirector lobbyToGameModesBackground = null!;
    public TimelineDirector collectionToVehicleUpgradeBackground = null!;
    public TimelineDirector vehicleUpgradeToHome = null!;

    /// <summary>What the top row says in each of these screens.</summary>
    public HudTitle gameModesTitle = null!;
    public HudTitle collectionTitle = null!;
    public HudTitle upgradeTitle = null!;

    private MetaTopHudView metaTopHudView = null!;
    private CollectionSelection collectionSelection = null!;
    private VehicleManager vehicleManager = null!;
    private CurrentAnimationsPlaying currentAnimationsPlaying = null!;

    [Inject]
    public void DoInject(
        MetaTopHudView metaTopHudView,
        CollectionSelection collectionSelection,
        VehicleManager vehicleManager,
        CurrentAnimationsPlaying currentAnimationsPlaying) =>
        (this.metaTopHudView, this.collectionSelection, this.vehicleManager, this.currentAnimationsPlaying) =
            (metaTopHudView, collectionSelection, vehicleManager, currentAnimationsPlaying);

    public void PlayFromLobbyToCollectionBackgroundAnimation()
    {
        if (collectionToVehicleUpgradeBackground.Time > 0)
        {
            // Who went home from an upgrade never flew back to the cards.
            collectionToVehicleUpgradeBackground.Time = collectionToVehicleUpgradeBackground.Duration;
        }

        PlayIn(lobbyToCollectionBackground);
    }

    public void PlayFromCollectionToLobbyBackgroundAnimation() => PlayOut(lobbyToCollectionBackground);

    public void PlayVehicleUpgradeBackgroundAnimation() => PlayWhole(vehicleUpgradeBackground);

    public void PlayFromLobbyToGameModesBackgroundAnimation() => PlayIn(lobbyToGameModesBackground);

    public void PlayFromGameModesToLobbyBackgroundAnimation() => PlayOut(lobbyToGameModesBackground);

    public void PlayFromCollectionToVehicleUpgradeBackgroundAnimation() => PlayIn(collectionToVehicleUpgradeBackground);

    public void PlayFromVehicleUpgradeToCollectionBackgroundAnimation() => PlayOut(collectionToVehicleUpgradeBackground);

    public void PlayFromVehicleUpgradeToHomeAnimation() => PlayWhole(vehicleUpgradeToHome);

    public void SetGameModesTitle() => metaTopHudView.SetTitleFromConfiguration(gameModesTitle);

    public void SetCollectionTitle() => metaTopHudView.SetTitleFromConfiguration(collectionTitle);

    public void SetUpgradeTitle() => SetTopHudTitle(upgradeTitle);

    /// <summary>Tells of the vehicle that is looked at.</summary>
    public void SetTopHudTitle(HudTitle title)
    {
        if (vehicleManager.GetVehicle(collectionSelection.vehicleIdSelectedInCollection) is { } vehicle)
        {
            metaTopHudView.SetTitle(string.Format(null, title.titleText, vehicle.vehicleName));
            metaTopHudView.SetRarity(vehicle.rarity);
            metaTopHudView.SetSize(vehicle.size);
        }
    }

    protected override void OnAwake()
    {
        this.Inject(ContextId.Meta);
        CheckRequiredAttributes();
    }

    private void PlayIn(TimelineDirector timeline) => Start(TimelinesHelper.PlayInAnimation(currentAnimationsPlaying, timeline, null));

    private void PlayOut(TimelineDirector timeline) => Start(TimelinesHelper.PlayOutAnimation(currentAnimationsPlaying, timeline, null));

    private void PlayWhole(TimelineDirector timeline) => Start(TimelinesHelper.PlayAnimation(currentAnimationsPlaying, timeline, null));

    private void Start(IEnumerator steps) => StartRoutine(steps);
}
