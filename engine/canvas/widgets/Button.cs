using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Engine.Canvas;

/// <summary>A key with a word, an icon or both on it. What hangs below it is drawn on top.</summary>
public class Button : Control, IPointerClickHandler
{
    private const float IconGrid = 24;

    private readonly TextLine line = new();

    public event Action? Clicked;

    public Plastic Plastic { get; set; }

    public string Text { get; set; } = "";

    public float TextSize { get; set; } = 30;

    /// <summary>Of its corners.</summary>
    public float Radius { get; set; } = Moulding.Radius;

    /// <summary>Whether it is the way out of its screen: Escape presses it, too.</summary>
    public bool LeadsBack { get; set; }

    /// <summary>Whether keys begin with others, if there are any.</summary>
    public bool IsAside { get; set; }

    /// <summary>Whether that way ends a match or the program: a gamepad's right button doesn't take it.</summary>
    public bool LeadsOut { get; set; }

    /// <summary>What one hears of a press; nothing: what suits the button.</summary>
    public string Sound { get; set; } = "";

    /// <summary>Drawn on a grid of 24.</summary>
    public CanvasShape? Icon { get; set; }

    public virtual void OnPointerClick(PointerEvent pointer)
    {
        Click();
        pointer.Use();
    }

    public override void Submit()
    {
        ShowPress();
        Click();
    }

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        var face = Moulding.PaintKey(painter, box, Plastic, this, Radius);
        var color = Moulding.TextOn(Plastic, IsUsable);
        var style = new TextStyle(TextSize);
        if (Icon is null)
        {
            line.Paint(painter, Text, face.Centre, style, color, TextAlign.Middle, face.Width - 32);
            return;
        }

        if (Text.Length == 0)
        {
            PaintIcon(painter, face.Centre, MathF.Min(face.Width, box.Height) * 0.525f, color);
            return;
        }

        var icon = TextSize * 1.2f;
        var width = line.Fit(painter, Text, style, face.Width - 60 - icon);
        var left = face.Centre.X - ((icon + 12 + width) / 2);
        PaintIcon(painter, new Vector2(left + (icon / 2), face.Centre.Y), icon, color);
        line.Paint(painter, Text, new Vector2(left + icon + 12, face.Centre.Y), style, color, TextAlign.Start, face.Width - 60 - icon);
    }

    private void Click()
    {
        if (IsUsable)
        {
            Runtime.Current.Sounds.Play(Sound.Length > 0 ? Sound : LeadsBack ? "screen.back" : "screen.press");
            Clicked?.Invoke();
        }
    }

    protected void PaintIcon(ICanvasPainter painter, Vector2 centre, float size, Color color)
    {
        painter.Save();
        painter.Transform(Matrix3x2.CreateScale(size / IconGrid) * Matrix3x2.CreateTranslation(centre - new Vector2(size / 2)));
        painter.Shape(Icon ?? CanvasShape.Missing, color);
        painter.Restore();
    }
}
