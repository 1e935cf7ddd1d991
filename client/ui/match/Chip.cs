using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Clankers.Ui;

/// <summary>A line of text on a surface of its own, which is as wide as the text and stands in the middle of the rectangle.</summary>
public sealed class Chip : Label
{
    private readonly TextLine line = new();

    public Color Surface { get; set; } = Palette.Glass;

    public float Radius { get; set; } = 14;

    /// <summary>Left and right of the text.</summary>
    public float Padding { get; set; } = 16;

    /// <summary>Before the text; may be none.</summary>
    public CanvasShape? Icon { get; set; }

    public float IconSize { get; set; } = 40;

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        var style = new TextStyle(Size, Weight);
        var front = Padding + (Icon is null ? 0 : IconSize + 12);
        var width = line.Fit(painter, Text, style, box.Width - front - Padding) + front + Padding;
        var left = (box.Width - width) / 2;
        painter.Fill(box with { X = left, Width = width }, Radius, Surface);
        line.Paint(painter, Text, new Vector2(left + front, box.Height / 2), style, Color, limit: box.Width - front - Padding);
        if (Icon is not null)
        {
            const float Grid = 24;
            var corner = new Vector2(left + Padding, (box.Height - IconSize) / 2);
            painter.Transform(Matrix3x2.CreateScale(IconSize / Grid) * Matrix3x2.CreateTranslation(corner));
            painter.Shape(Icon, Color);
        }
    }
}
