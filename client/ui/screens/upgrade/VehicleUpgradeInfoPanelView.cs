using Zell.Clankers.Collections;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>What a vehicle can do now, and how much better it gets.</summary>
public sealed class VehicleUpgradeInfoPanelView : Behaviour
{
    public VehicleUpgradeInfoBoxView healthPointsBox = null!;
    public VehicleUpgradeInfoBoxView damageBox = null!;
    public VehicleUpgradeInfoBoxView speedBox = null!;
    public VehicleUpgradeInfoBoxView accelerationBox = null!;

    public void SetInfo(VehicleUpgradePartType part, int baseAmount, int increaseAmount)
    {
        var box = part switch
        {
            VehicleUpgradePartType.HEALTH_POINTS => healthPointsBox,
            VehicleUpgradePartType.DAMAGE => damageBox,
            VehicleUpgradePartType.SPEED => speedBox,
            VehicleUpgradePartType.ACCELERATION => accelerationBox,
            _ => null,
        };
        box?.SetActive(increaseAmount > 0);
        box?.SetBaseAmount(baseAmount);
        box?.SetIncreaseAmount(increaseAmount);
    }
}

public sealed class VehicleUpgradeInfoBoxView : Behaviour
{
    public Label baseAmountText = null!;
    public Label IncreaseAmountText = null!;

    /// <summary>Shown where there is an increase.</summary>
    public SceneObject backgroundActive = null!;
    public SceneObject backgroundInactive = null!;

    public void SetBaseAmount(int amount) => baseAmountText.Text = Texts.Number(amount);

    public void SetIncreaseAmount(int amount) => IncreaseAmountText.Text = amount > 0 ? $"+{Texts.Number(amount)}" : "";

    public void SetActive(bool isActive)
    {
        backgroundActive.SetActive(isActive);
        backgroundInactive.SetActive(!isActive);
    }
}
