using System.Collections;
using System.Numerics;
using Zell.Clankers.Collections;
using Zell.Engine;
using Zell.Engine.Animation;
using Zell.Engine.Canvas;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Ui;

/// <summary>What the next level of a vehicle brings, and what it costs.</summary>
public sealed class VehicleUpgradeView : ScreenView
{
    public UIButton upgradeButton = null!;
    public UIButton infoButton = null!;
    public ProgressBarView progressBarView = null!;
    public Label upgradeName = null!;
    public Disc upgradeLevel = null!;
    public Label upgradeLevelText = null!;
    public Label canUpgradeInfo = null!;
    public Label gadgetTypeText = null!;
    public Label attackRangeText = null!;
    public Label coinsPriceText = null!;
    public UpgradePathView upgradePathView = null!;
    public VehicleUpgradeInfoPanelView upgradeInfoPanelView = null!;
    public TimelineDirector vehicleUpgradeTimeline = null!;

    public Place panel = null!;

    /// <summary>Where the panel is once there is nothing left to collect: it ends below the figures.</summary>
    public string fullyFittedPlace = "";

    /// <summary>The vehicle, as it stands beside the panel.</summary>
    public VehicleMetaView vehicleMetaView = null!;

    private string? wholePlace;

    public Action? UpgradeEvent { get; set; }

    public Action? InfoEvent { get; set; }

    /// <summary>The vehicle shows that it got better. The caller runs the steps.</summary>
    public IEnumerator PlayVehicleUpgradeAnimation(CurrentAnimationsPlaying currentAnimationsPlaying, Action? onFinish)
    {
        Runtime.Current.Sounds.Play("screen.upgrade");
        return TimelinesHelper.PlayAnimation(currentAnimationsPlaying, vehicleUpgradeTimeline, onFinish);
    }

    /// <summary>Without the key, the bar of the parts takes its place.</summary>
    public void SetVisibleUpgradeButton(bool visible)
    {
        upgradeButton.Owner.SetActive(visible);
        var bar = (RectTransform)progressBarView.Transform;
        (bar.AnchorMin, bar.AnchorMax, bar.Pivot) = (Vector2.Zero, visible ? Vector2.Zero : Vector2.UnitX, new Vector2(0, 0.5f));
        bar.SizeDelta = bar.SizeDelta with { X = visible ? 190 : -56 };
        bar.AnchoredPosition = bar.AnchoredPosition with { X = 28 };
    }

    /// <summary>With too few coins the key can't be pressed.</summary>
    public void SetUpgradeButtonEnable(bool isEnabled) => upgradeButton.IsInteractable = isEnabled;

    /// <param name="canUpgrade">There is nothing missing.</param>
    /// <param name="isMaxLevel">There is no next level.</param>
    /// <param name="nextLevel">Its number.</param>
    /// <param name="hasParts">Only coins may be missing.</param>
    public void SetUpgradeText(bool canUpgrade, bool isMaxLevel, int nextLevel, bool hasParts = false)
    {
        upgradeLevelText.Text = isMaxLevel ? "Level" : "Next level";
        canUpgradeInfo.Text = isMaxLevel ? ""
            : canUpgrade ? $"READY TO UPGRADE to level {nextLevel}"
            : hasParts ? "GET COINS TO LEVEL UP"
            : "GET UPGRADE PARTS TO LEVEL UP";
        canUpgradeInfo.Color = canUpgrade ? Palette.GoodDeep : Palette.QuietOnPaper;
    }

    /// <summary>Where coins are missing it says how many there are, as the bar does of parts.</summary>
    public void SetUpgradePrice(int price, int owned) => coinsPriceText.Text = owned < price ? Texts.Share(owned, price) : Texts.Number(price);

    public void SetAttackRange(VehicleAttackRange range)
    {
        attackRangeText.Text = VehicleTexts.Of(range);
        (attackRangeText as VehicleChip)?.Show(range);
    }

    public void SetGadgetType(VehicleGadgetType type)
    {
        gadgetTypeText.Text = VehicleTexts.Of(type);
        (gadgetTypeText as VehicleChip)?.Show(type);
    }

    public void HideProgressBar() => SetProgressBarVisible(false);

    public void SetUpgradeLevel(int level, bool isLast) => upgradeLevel.ShowLevel(level, isLast);

    public void SetProgressBar(int current, int total)
    {
        SetProgressBarVisible(true);
        progressBarView.SetProgress(current, total);
    }

    public void SetUpgradeName(string text) => upgradeName.Text = text;

    public void SetUpgradePath(int currentlevel, int totalLevels) => upgradePathView.SetProgress(currentlevel, totalLevels);

    public void SetUpgradeInfo(VehicleUpgradePartType part, int baseAmount, int increaseAmount) =>
        upgradeInfoPanelView.SetInfo(part, baseAmount, increaseAmount);

    protected override void OnStart()
    {
        CheckRequiredAttributes();
        upgradeButton.Clicked += () => UpgradeEvent?.Invoke();
        infoButton.Clicked += () => InfoEvent?.Invoke();
    }

    private void SetProgressBarVisible(bool visible)
    {
        progressBarView.SetVisible(visible);
        wholePlace ??= panel.At;
        panel.At = visible ? wholePlace : fullyFittedPlace;
    }
}

/// <summary>What the kinds of gadgets and their ranges are called.</summary>
internal static class VehicleTexts
{
    public static string Of(VehicleGadgetType type) => type switch
    {
        VehicleGadgetType.BubbleGun => "Bubble gun",
        VehicleGadgetType.Melee => "Melee",
        VehicleGadgetType.Deploy => "Deploy",
        VehicleGadgetType.Rocket => "Rocket",
        VehicleGadgetType.Pellets => "Pellets",
        VehicleGadgetType.Pulse => "Pulse",
        _ => NoText("gadget type", type),
    };

    public static string Of(VehicleAttackRange range) => range switch
    {
        VehicleAttackRange.Close => "Close",
        VehicleAttackRange.Medium => "Medium",
        VehicleAttackRange.Long => "Long",
        _ => NoText("attack range", range),
    };

    private static string NoText<T>(string what, T value)
    {
        EngineLog.Error($"No text for {what}: {value}");
        return "";
    }
}
