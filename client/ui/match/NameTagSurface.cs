using System.Numerics;
using Zell.Engine.Canvas;

namespace Zell.Clankers.Ui;

/// <summary>What a name stands on: as wide as the name, with a tip that points to whose it is.</summary>
public sealed class NameTagSurface : Graphic
{
    private const float Margin = 24;
    private const float TipWidth = 18;
    private const float TipHeight = 10;

    private readonly TextLine line = new();

    public Label text = null!;

    /// <summary>The sign of the other side; else the ends are round.</summary>
    public bool isPointed;

    /// <summary>In units, as it was drawn last.</summary>
    public float Width { get; private set; }

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        var width = line.Fit(painter, text.Text, new TextStyle(text.Size, text.Weight), text.Rect.Size.X) + (2 * Margin);
        Width = width;
        var (left, middle, half) = (box.Centre.X - (width / 2), box.Centre.X, box.Height / 2);
        if (isPointed)
        {
            painter.Polygon(
                [
                    new(left, half), new(left + half, 0), new(left + width - half, 0),
                    new(left + width, half), new(left + width - half, box.Height), new(left + half, box.Height),
                ],
                Color);
        }
        else
        {
            painter.Fill(new Box(left, 0, width, box.Height), half, Color);
        }

        painter.Polygon(
            [new(middle - (TipWidth / 2), box.Height), new(middle + (TipWidth / 2), box.Height), new(middle, box.Height + TipHeight)], Color);
    }
}
