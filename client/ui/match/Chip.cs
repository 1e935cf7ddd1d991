using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Clankers.Ui;

/// <summary>A line of text on a surface of its own, which is as wide as the text.</summary>
public class Chip : Label
{
    private const float TipWidth = 16;

    private readonly TextLine line = new();

    public Chip() => Align = TextAlign.Middle;

    public Color Surface { get; set; } = Palette.Glass;

    public float Radius { get; set; } = 14;

    /// <summary>Left and right of the text.</summary>
    public float Padding { get; set; } = 16;

    /// <summary>On the surface before the text.</summary>
    protected float RoomBefore { get; set; }

    /// <summary>On the surface behind the text, for something that stands there.</summary>
    public float RoomBehind { get; set; }

    /// <summary>Before the text; may be none.</summary>
    public CanvasShape? Icon { get; set; }

    public float IconSize { get; set; } = 40;

    /// <summary>Without one, that of the text.</summary>
    public Color? IconColor { get; set; }

    /// <summary>Whether there is a coin before the text.</summary>
    public bool HasCoin { get; set; }

    /// <summary>Whether that coin lies on something gold.</summary>
    public bool IsOnGold { get; set; }

    /// <summary>The height of the tip below it with which a bubble shows who it is about.</summary>
    public float Tip { get; set; }

    /// <summary>Makes the rectangle as wide as the surface, so that others can stand beside it; but no wider than this. 0 leaves it as it is.</summary>
    public float GrowsUpTo { get; set; }

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        if (Text.Length == 0)
        {
            return;
        }

        var style = new TextStyle(Size, Weight);
        var front = Padding + RoomBefore + (Icon is null && !HasCoin ? 0 : IconSize + 12);
        var behind = Padding + RoomBehind;
        var limit = (GrowsUpTo > 0 ? GrowsUpTo : box.Width) - front - behind;
        var width = line.Fit(painter, Text, style, limit) + front + behind;
        if (GrowsUpTo > 0 && MathF.Abs(box.Width - width) > 0.5f)
        {
            Rect.Size = Rect.Size with { X = width };
            box = box with { Width = width };
        }

        var left = Align switch { TextAlign.Start => 0, TextAlign.Middle => (box.Width - width) / 2, _ => box.Width - width };
        var surface = box with { X = left, Width = width };
        if (Tip > 0)
        {
            var middle = surface.Centre.X;
            painter.Shadow(surface.Moved(0, 8), Radius, 9, Palette.Shadow);
            painter.Polygon([new(middle - TipWidth, box.Bottom - 2), new(middle, box.Bottom + Tip), new(middle + TipWidth, box.Bottom - 2)], Surface);
        }

        painter.Fill(surface, Radius, Surface);
        line.Paint(painter, Text, new Vector2(left + front, box.Height / 2), style, Color, limit: limit);
        PaintFront(painter, new Vector2(left + Padding, box.Height / 2));
        var icon = new Vector2(left + Padding + (IconSize / 2), box.Height / 2);
        if (HasCoin)
        {
            Coin.Paint(painter, icon, IconSize / 2, IsOnGold);
        }
        else if (Icon is not null)
        {
            const float Grid = 24;
            painter.Transform(Matrix3x2.CreateScale(IconSize / Grid) * Matrix3x2.CreateTranslation(icon - new Vector2(IconSize / 2)));
            painter.Shape(Icon, IconColor ?? Color);
        }
    }

    /// <summary>Fills the room before the text, from its left end at half the height.</summary>
    protected virtual void PaintFront(ICanvasPainter painter, Vector2 start)
    {
    }
}
