using System.Numerics;
using Zell.Clankers.Collections;
using Zell.Engine.Animation;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>A vehicle in the collection.</summary>
public sealed class VehicleCollectionCardView : ViewBehaviour
{
    public UIButton cardButton = null!;
    public Label vehicleName = null!;
    public Image vehicleImage = null!;
    public Graphic imageGround = null!;
    public Disc levelText = null!;
    public ProgressBarView progressBar = null!;

    /// <summary>What hangs below it lies in front of all cards.</summary>
    public Transform? cardHighlightedParent;

    /// <summary>Marks a vehicle that stands in the lobby.</summary>
    public SceneObject selectedImage = null!;

    public TimelineDirector selectionTimeline = null!;
    public VehicleUIAssetsConfiguration vehicleUiAssetsConfiguration = null!;
    public SceneObject vehicleCollectionCardHighlightedViewPrefab = null!;

    /// <summary>Name and level.</summary>
    public RectTransform words = null!;

    private const float Freed = 38;

    private VehicleCollectionCardHighlightedView? vehicleCollectionCardHighlightedView;
    private bool isAtMaximum;
    private int level;

    public VehicleId VehicleId { get; private set; }

    public Action<VehicleId>? CardClickedEvent { get; set; }

    public Action<VehicleId>? UpgradeEvent { get; set; }

    public Action<VehicleId>? SelectEvent { get; set; }

    public Action? BackEvent { get; set; }

    public void Init(VehicleId id) => VehicleId = id;

    public void SetName(string text) => vehicleName.Text = text;

    public void AddCardHighlight()
    {
        var highlight = SceneObject.Instantiate(vehicleCollectionCardHighlightedViewPrefab, cardHighlightedParent?.Owner ?? Owner)
            .GetRequired<VehicleCollectionCardHighlightedView>();
        highlight.UpgradeEvent = () => UpgradeEvent?.Invoke(VehicleId);
        highlight.SelectEvent = () => SelectEvent?.Invoke(VehicleId);
        highlight.BackEvent = () => BackEvent?.Invoke();
        highlight.ShowLike(this);
        vehicleCollectionCardHighlightedView = highlight;
    }

    public void SetImage(VehicleId vehicleId) =>
        vehicleImage.Picture = vehicleUiAssetsConfiguration.GetVehicleSprite(vehicleId) ?? vehicleImage.Picture;

    public void SetLevel(int level)
    {
        this.level = level;
        levelText.ShowLevel(level, isAtMaximum);
    }

    public void SetProgress(int current, int total) => progressBar.SetProgress(current, total);

    /// <summary>There are no more parts to collect; the picture gets their place.</summary>
    public void SetMaxLevel()
    {
        if (!isAtMaximum)
        {
            // The name goes down to where the bar was.
            imageGround.Rect.SizeDelta += new Vector2(0, Freed);
            imageGround.Rect.AnchoredPosition -= new Vector2(0, Freed / 2);
            words.AnchoredPosition -= new Vector2(0, Freed);
        }

        isAtMaximum = true;
        progressBar.SetVisible(false);
        levelText.ShowLevel(level, isLast: true);
    }

    public void SetSelectedVisible(bool visible) => selectedImage.SetActive(visible);

    public void ShowHighlight(Action? onFinish, CurrentAnimationsPlaying currentAnimationsPlaying)
    {
        vehicleCollectionCardHighlightedView!.Show(onFinish, currentAnimationsPlaying);
        StartRoutine(TimelinesHelper.PlayInAnimation(currentAnimationsPlaying, selectionTimeline, null));
    }

    public void HideHighlight(Action? onFinish, CurrentAnimationsPlaying currentAnimationsPlaying)
    {
        vehicleCollectionCardHighlightedView!.Hide(onFinish, currentAnimationsPlaying);
        StartRoutine(TimelinesHelper.PlayOutAnimation(currentAnimationsPlaying, selectionTimeline, null));
    }

    public bool IsHighlighted() => vehicleCollectionCardHighlightedView is { } highlight && highlight.IsHighlighted();

    public void SetVehicleDefinition(Vehicle definition)
    {
        vehicleCollectionCardHighlightedView!.SetOffenseModuleBar(definition.offense);
        vehicleCollectionCardHighlightedView.SetDefenseModuleBar(definition.defense);
        vehicleCollectionCardHighlightedView.SetAgilityModuleBar(definition.agility);
    }

    public void SetUpgradeButtonText(bool canUpgrade) => vehicleCollectionCardHighlightedView!.SetUpgradeButtonText(canUpgrade);

    /// <summary>Shows on another card what this one shows.</summary>
    internal void CopyTo(Label name, Disc levelDisc, Image image, Graphic ground, ProgressBarView progress)
    {
        (name.Text, image.Picture, ground.Color) = (vehicleName.Text, vehicleImage.Picture, imageGround.Color);
        levelDisc.ShowLevel(level, isAtMaximum);
        progress.SetVisible(!isAtMaximum);
        (progress.fillImage.FillAmount, progress.fillImage.Color) = (progressBar.fillImage.FillAmount, progressBar.fillImage.Color);
        progress.fillAmountText.Text = progressBar.fillAmountText.Text;
    }

    protected override void OnAwake() => cardButton.Clicked += () => CardClickedEvent?.Invoke(VehicleId);
}
