using Zell.Clankers.Collections;
using Zell.Engine.Canvas;

namespace Zell.Clankers.Ui;

/// <summary>Names a gadget or its range, with the right picture.</summary>
public sealed class VehicleChip : Chip
{
    /// <summary>One for each kind of gadget, in the order of their numbers.</summary>
    public List<CanvasShape> GadgetIcons { get; set; } = [];

    /// <summary>From close to long.</summary>
    public List<CanvasShape> RangeIcons { get; set; } = [];

    public void Show(VehicleGadgetType type) => Icon = GadgetIcons.ElementAtOrDefault((int)type);

    public void Show(VehicleAttackRange range) => Icon = RangeIcons.ElementAtOrDefault((int)range);
}
