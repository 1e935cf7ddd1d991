using Zell.Clankers.Collections;
using Zell.Engine.Canvas;

namespace Zell.Clankers.Ui;

/// <summary>Tells of a vehicle in a few words.</summary>
public sealed class VehicleUpgradeInfoView : ScreenView
{
    public CanvasRoot canvas = null!;
    public UIButton closeButton = null!;
    public Label vehicleNameTitle = null!;
    public Label vehicleSubtitle = null!;
    public Label bodyText = null!;
    public VehicleChip? gadgetTypeText;
    public VehicleChip? attackRangeText;

    public Action? CloseEvent { get; set; }

    /// <summary>In the text, a backslash and an n are the end of a line.</summary>
    public void SetVehicleData(Vehicle definition)
    {
        vehicleNameTitle.Text = definition.vehicleName;
        vehicleSubtitle.Text = definition.vehicleSubName;
        bodyText.Text = definition.vehicleInfo.Replace("\\n", "\n", StringComparison.Ordinal);
        if (gadgetTypeText is not null && attackRangeText is not null)
        {
            (gadgetTypeText.Text, attackRangeText.Text) = (VehicleTexts.Of(definition.gadgetType), VehicleTexts.Of(definition.attackRange));
            gadgetTypeText.Show(definition.gadgetType);
            attackRangeText.Show(definition.attackRange);
        }
    }

    public void SetVisibleCanvas(bool visible) => canvas.Enabled = visible;

    protected override void OnStart()
    {
        CheckRequiredAttributes();
        closeButton.Clicked += () => CloseEvent?.Invoke();
    }
}
