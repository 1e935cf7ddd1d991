using System.Numerics;

namespace Zell.Engine.Canvas;

/// <summary>Things of any width side by side, in the middle of its height.</summary>
public sealed class Row : Layout
{
    private static readonly Vector2 Left = new(0, 0.5f);
    private static readonly Vector2 Right = new(1, 0.5f);

    /// <summary>Whether the first stands at the right, and the others before it.</summary>
    public bool IsFromRight { get; set; }

    public override void Arrange()
    {
        var end = IsFromRight ? Right : Left;
        var x = Margin;
        var index = 0;
        while (Next(ref index) is { } rect)
        {
            (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (end, end, end);
            rect.AnchoredPosition = new Vector2(IsFromRight ? -x : x, 0);
            x += rect.Size.X + Gap;
        }

        Rect.Size = new Vector2(MathF.Max(x - Gap, Margin) + Margin, Rect.Size.Y);
    }
}
