using System.Collections;
using System.Numerics;
using Zell.Engine;
using Zell.Engine.Animation;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>A card that has grown: what the vehicle can do, and what to do with it.</summary>
public sealed class VehicleCollectionCardHighlightedView : ViewBehaviour
{
    public CanvasRoot canvas = null!;
    public UIButton upgradeButton = null!;
    public UIButton selectButton = null!;
    public UIButton backButton = null!;
    public VehicleStatsModuleBar offenseModuleBar = null!;
    public VehicleStatsModuleBar defenseModuleBar = null!;
    public VehicleStatsModuleBar agilityModuleBar = null!;
    public TimelineDirector inOutTimeline = null!;
    public Label upgradeButtonText = null!;
    public Image upgradeButtonIcon = null!;
    public CanvasShape upgradeIcon = null!;
    public CanvasShape detailsIcon = null!;

    // The same as on the card below.
    public Label vehicleName = null!;
    public Disc levelText = null!;
    public Image vehicleImage = null!;
    public Graphic imageGround = null!;
    public ProgressBarView progressBar = null!;

    private const float Overlap = 8;
    private const float Edge = 12;
    private const float LeastTop = 104;

    private VehicleCollectionCardView? card;
    private Routine? playing;

    public Action? UpgradeEvent { get; set; }

    public Action? SelectEvent { get; set; }

    public Action? BackEvent { get; set; }

    public void ShowLike(VehicleCollectionCardView view) => card = view;

    public void Show(Action? onFinish, CurrentAnimationsPlaying currentAnimationsPlaying)
    {
        card?.CopyTo(vehicleName, levelText, vehicleImage, imageGround, progressBar);
        canvas.Enabled = true;
        Runtime.Current.Sounds.Play("screen.card");
        Play(TimelinesHelper.PlayInAnimation(currentAnimationsPlaying, inOutTimeline, () =>
        {
            Runtime.Current.Canvases.FocusOn(selectButton);
            onFinish?.Invoke();
        }));
    }

    public void Hide(Action? onFinish, CurrentAnimationsPlaying currentAnimationsPlaying) =>
        Play(TimelinesHelper.PlayOutAnimation(currentAnimationsPlaying, inOutTimeline, () =>
        {
            if (card is { IsAlive: true } && Runtime.Current.Canvases.Focus is { } focus && focus.Owner.GetInParents<VehicleCollectionCardHighlightedView>() == this)
            {
                Runtime.Current.Canvases.FocusOn(card.cardButton);
            }

            canvas.Enabled = false;
            onFinish?.Invoke();
        }));

    public bool IsHighlighted() => canvas.Enabled;

    /// <summary>Gold invites to spend.</summary>
    public void SetUpgradeButtonText(bool canUpgrade)
    {
        upgradeButtonText.Text = canUpgrade ? "UPGRADE" : "DETAILS";
        upgradeButtonIcon.Shape = canUpgrade ? upgradeIcon : detailsIcon;
        upgradeButton.Plastic = canUpgrade ? Plastic.Coin : Plastic.Plain;
    }

    public void SetOffenseModuleBar(int amount) => Set(offenseModuleBar, amount);

    public void SetDefenseModuleBar(int amount) => Set(defenseModuleBar, amount);

    public void SetAgilityModuleBar(int amount) => Set(agilityModuleBar, amount);

    protected override void OnAwake()
    {
        upgradeButton.Clicked += () => UpgradeEvent?.Invoke();
        selectButton.Clicked += () => SelectEvent?.Invoke();
        backButton.Clicked += () => BackEvent?.Invoke();
        canvas.Enabled = false;
    }

    protected override void OnStart() => CheckRequiredAttributes();

    protected override void OnLateUpdate()
    {
        if (card is { IsAlive: true } && canvas.Enabled)
        {
            Follow((RectTransform)card.Transform);
        }
    }

    /// <summary>It grows from its card: down from one in the upper half of the screen, else up, and never off the screen.</summary>
    private void Follow(RectTransform small)
    {
        var unit = Runtime.Current.Canvases.ScaleFactor;
        var frame = ScreenFrame.Current;
        var own = (RectTransform)Transform;
        var half = small.Size / 2;
        var centre = Vector3.Transform(new Vector3(small.Rect.Centre, 0), small.LocalToWorld) / unit;
        var isUpper = centre.Y > frame.Height / 2;
        var top = isUpper ? frame.Height - centre.Y - half.Y - Overlap : frame.Height - centre.Y + half.Y + Overlap - own.Size.Y;
        var x = Math.Clamp(centre.X, frame.Side + Edge + (own.Size.X / 2), frame.Width - frame.Side - Edge - (own.Size.X / 2));
        var y = Math.Clamp(top, LeastTop, MathF.Max(LeastTop, frame.Bottom - own.Size.Y));
        (own.AnchorMin, own.AnchorMax, own.Pivot) = (Vector2.UnitY, Vector2.UnitY, new Vector2(0.5f, 1));
        own.AnchoredPosition = new Vector2(x, -y);
    }

    /// <summary>A card that is put back and looked at again at once turns round.</summary>
    private void Play(IEnumerator animation)
    {
        playing?.Stop();
        playing = StartRoutine(animation);
    }

    private static void Set(VehicleStatsModuleBar bar, int amount)
    {
        bar.Clear();
        bar.SetAmount(amount);
    }
}
