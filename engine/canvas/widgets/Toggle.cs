using System.Numerics;

namespace Zell.Engine.Canvas;

/// <summary>A switch, 112 by 56. On shows a check, off a cross, so that nobody needs the colours.</summary>
public class Toggle : Control, IPointerClickHandler
{
    private static readonly CanvasShape Check = new("s4.4 M4.5 12.8L9.8 18L19.5 6.8");
    private static readonly CanvasShape Cross = new("s4.4 M6 6L18 18M18 6L6 18");

    private bool isOn;

    public event Action<bool>? Changed;

    public bool IsOn
    {
        get => isOn;
        set
        {
            if (isOn != value)
            {
                isOn = value;
                if (value)
                {
                    Group?.TurnOffOthers(this);
                }

                Changed?.Invoke(value);
            }
        }
    }

    /// <summary>Where only one may be on.</summary>
    private ToggleGroup? Group => Owner?.GetInParents<ToggleGroup>();

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        Submit();
        pointer.Use();
    }

    public override void Submit()
    {
        if (IsUsable)
        {
            IsOn = !IsOn || Group is not null;
            Runtime.Current.Sounds.Play(isOn ? "screen.toggle-on" : "screen.toggle-off");
        }
    }

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        var half = box.Height / 2;
        var track = !IsUsable ? Palette.Disabled : isOn ? Palette.GoodDeep : Palette.QuietOnPaper;
        var knob = new Vector2(isOn ? box.Right - half : half, half);
        painter.Fill(box, half, track);
        painter.Slice(knob + new Vector2(0, 3), half - 3, 0, 360, Palette.Ink.WithAlpha(0.35f));
        painter.Slice(knob, half - 4, 0, 360, Palette.Paper);
        painter.Save();
        painter.Transform(Matrix3x2.CreateTranslation(knob - new Vector2(12)));
        painter.Shape(isOn ? Check : Cross, track);
        painter.Restore();
        if (ShowsFocus)
        {
            painter.Outline(box.Grown(7), half + 7, 5, Palette.Paper);
            painter.Outline(box.Grown(11), half + 11, 3, Palette.Ink);
        }
    }
}
