using Zell.Engine.Canvas;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>An entry of a list of which one is chosen.</summary>
public sealed class ToggleElement : Behaviour
{
    public Label toggleText = null!;
    public Toggle toggle = null!;

    /// <param name="text">What it says.</param>
    /// <param name="toggleGroup">What it hangs below: of its toggles only one is on.</param>
    /// <param name="onValueChanged">Hears of each change, also of the first one.</param>
    /// <param name="initialValue">Whether it is chosen.</param>
    public void Init(string text, ToggleGroup toggleGroup, Action<bool> onValueChanged, bool initialValue)
    {
        toggleText.Text = text;
        toggle.Changed += onValueChanged;
        toggle.IsOn = initialValue;
    }

    protected override void OnLateUpdate() => toggleText.Color = toggle.IsOn ? Palette.Ink : Palette.Paper;
}

/// <summary>A toggle that looks like a row of a list: gold when it is on.</summary>
public sealed class RowToggle : Toggle
{
    protected override void Paint(ICanvasPainter painter, Box box)
    {
        var face = IsOn ? Palette.Gold : IsHovered ? Color.Lerp(Palette.Ink, Palette.InkRaised, 0.5f) : Palette.Ink;
        painter.Fill(box, 10, face);
        if (ShowsFocus)
        {
            painter.Outline(box.Grown(-3), 8, 4, IsOn ? Palette.Ink : Palette.Paper);
        }
    }
}
