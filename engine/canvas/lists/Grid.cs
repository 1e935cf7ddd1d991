using System.Numerics;

namespace Zell.Engine.Canvas;

/// <summary>Things of one size in columns, line by line from the upper left. With one column it is a list.</summary>
public sealed class Grid : Layout
{
    private static readonly Vector2 UpperLeft = new(0, 1);

    /// <summary>How many stand side by side; 0 for as many as fit into the width.</summary>
    public int Columns { get; set; }

    /// <summary>The size of each. A width of 0 shares out what the grid has.</summary>
    public Vector2 Cell { get; set; } = new(196, 232);

    public override void Arrange()
    {
        var width = Rect.Size.X - (2 * Margin);
        var columns = Columns > 0 ? Columns : Math.Max(1, (int)((width + Gap) / (Cell.X + Gap)));
        var cell = Cell.X > 0 ? Cell : Cell with { X = (width - (Gap * (columns - 1))) / columns };
        var count = 0;
        var index = 0;
        while (Next(ref index) is { } rect)
        {
            (rect.AnchorMin, rect.AnchorMax, rect.Pivot, rect.SizeDelta) = (UpperLeft, UpperLeft, UpperLeft, cell);
            rect.AnchoredPosition = new Vector2(
                Margin + (count % columns * (cell.X + Gap)),
                -Margin - (count / columns * (cell.Y + Gap)));
            count++;
        }

        var lines = (count + columns - 1) / columns;
        var height = Math.Max(0, (lines * (cell.Y + Gap)) - Gap) + (2 * Margin);
        var across = Columns > 0 && Cell.X > 0 ? (columns * (cell.X + Gap)) - Gap + (2 * Margin) : Rect.Size.X;
        Rect.Size = new Vector2(across, height);
    }
}
