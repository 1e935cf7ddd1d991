using Zell.Clankers.Collections;
using Zell.Clankers.Services;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>All vehicles of the player, and places for more.</summary>
public sealed class VehicleCollectionView : ScreenView
{
    private readonly Dictionary<VehicleId, VehicleCollectionCardView> vehicleCollectionCardViews = [];
    private readonly List<SceneObject> places = [];

    /// <summary>Fills the screen behind the cards: a press beside them puts a card back.</summary>
    public UIButton backgroundButton = null!;
    public CanvasRoot canvasBackgroundButton = null!;
    public Transform scrollContent = null!;
    public VehicleStatsModuleBar offenseModuleBarBar = null!;
    public VehicleStatsModuleBar defenseModuleBarBar = null!;
    public VehicleStatsModuleBar agilityModuleBarBar = null!;
    public SceneObject vehicleCardPrefab = null!;
    public SceneObject lockedVehicleCardPrefab = null!;

    /// <summary>The vehicle whose bars are shown below.</summary>
    public Image statsImage = null!;

    /// <summary>Where cards grow: in front of all others.</summary>
    public Transform highlights = null!;

    public Action? OnBackgroundEvent { get; set; }

    public Action<VehicleId>? OnHighlightCardEvent { get; set; }

    public Action<VehicleId>? OnVehicleUpgradeEvent { get; set; }

    public Action<VehicleId>? OnVehicleSelectEvent { get; set; }

    /// <summary>Takes all cards away, for the list is made anew.</summary>
    public void Clear()
    {
        places.ForEach(place => place.Destroy());
        places.Clear();
        vehicleCollectionCardViews.Clear();
        for (var i = highlights.ChildCount - 1; i >= 0; i--)
        {
            highlights.GetChild(i).Owner.Destroy();
        }
    }

    public void AddVehicleToCollection(Vehicle definition, ClankersVehicleDto record, int neededUP, bool isSelected) =>
        AddCard(definition, record, isSelected).SetProgress(record.Up, neededUP);

    public void AddVehicleToCollectionMaxLevel(Vehicle definition, ClankersVehicleDto record, bool isSelected) =>
        AddCard(definition, record, isSelected).SetMaxLevel();

    public void AddLockedVehicleToCollection() => places.Add(SceneObject.Instantiate(lockedVehicleCardPrefab, scrollContent.Owner));

    public void AddHighlightCards(Vehicle definition)
    {
        vehicleCollectionCardViews[definition.VehicleId].AddCardHighlight();
        SetVehicleDefinition(definition);
    }

    public void SetVehicleDefinition(Vehicle definition) => vehicleCollectionCardViews[definition.VehicleId].SetVehicleDefinition(definition);

    public void HighlightCard(CurrentAnimationsPlaying currentAnimationsPlaying, Action? onFinish, VehicleId vehicleId)
    {
        if (vehicleCollectionCardViews.TryGetValue(vehicleId, out var card))
        {
            card.ShowHighlight(onFinish, currentAnimationsPlaying);
        }
    }

    /// <summary>Puts all cards back but that one; who asked hears of it once.</summary>
    public void HideHighlights(CurrentAnimationsPlaying currentAnimationsPlaying, Action? onFinish, VehicleId exceptVehicleId)
    {
        var told = false;
        var grown = vehicleCollectionCardViews.Values.Where(card => card.VehicleId != exceptVehicleId && card.IsHighlighted()).ToList();
        grown.ForEach(card => card.HideHighlight(Finish, currentAnimationsPlaying));
        if (grown.Count == 0)
        {
            Finish();
        }

        void Finish()
        {
            if (!told)
            {
                told = true;
                onFinish?.Invoke();
            }
        }
    }

    /// <summary>Keys go on from the card that the player looked at last.</summary>
    public void TurnTo(VehicleId vehicleId)
    {
        if (vehicleCollectionCardViews.TryGetValue(vehicleId, out var card))
        {
            Runtime.Current.Canvases.FocusOn(card.cardButton);
        }
    }

    public void SetIsSelectedCard(VehicleId vehicleId, bool isSelected) =>
        vehicleCollectionCardViews.GetValueOrDefault(vehicleId)?.SetSelectedVisible(isSelected);

    public void SetUpgradeButtonText(VehicleId vehicleId, bool canUpgrade) =>
        vehicleCollectionCardViews.GetValueOrDefault(vehicleId)?.SetUpgradeButtonText(canUpgrade);

    public void SetOffenseModuleBar(int amount) => Set(offenseModuleBarBar, amount);

    public void SetDefenseModuleBar(int amount) => Set(defenseModuleBarBar, amount);

    public void SetAgilityModuleBar(int amount) => Set(agilityModuleBarBar, amount);

    public void SetStatsImage(VehicleId vehicleId) =>
        statsImage.Picture = vehicleCardPrefab.Get<VehicleCollectionCardView>()!.vehicleUiAssetsConfiguration.GetVehicleSprite(vehicleId);

    public void SetEnableCanvasBackgroundButton(bool isEnabled) => canvasBackgroundButton.Enabled = isEnabled;

    protected override void OnStart()
    {
        CheckRequiredAttributes();
        backgroundButton.Clicked += () => OnBackgroundEvent?.Invoke();
    }

    private static void Set(VehicleStatsModuleBar bar, int amount)
    {
        bar.Clear();
        bar.SetAmount(amount);
    }

    private VehicleCollectionCardView AddCard(Vehicle definition, ClankersVehicleDto record, bool isSelected)
    {
        var place = SceneObject.Instantiate(vehicleCardPrefab, scrollContent.Owner);
        places.Add(place);
        var card = place.GetRequired<VehicleCollectionCardView>();
        card.Init(definition.VehicleId);
        card.SetName(definition.vehicleName);
        card.SetImage(definition.VehicleId);
        card.SetLevel(record.L);
        card.SetSelectedVisible(isSelected);
        card.imageGround.Color = RarityChip.GroundOf(definition.rarity);
        card.cardHighlightedParent = highlights;
        card.CardClickedEvent = id => OnHighlightCardEvent?.Invoke(id);
        card.UpgradeEvent = id => OnVehicleUpgradeEvent?.Invoke(id);
        card.SelectEvent = id => OnVehicleSelectEvent?.Invoke(id);
        card.BackEvent = () => OnBackgroundEvent?.Invoke();
        vehicleCollectionCardViews[definition.VehicleId] = card;
        return card;
    }
}
