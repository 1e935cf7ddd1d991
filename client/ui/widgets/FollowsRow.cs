using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Goes on where a row of the same parent ends; where the screen isn't wide enough for both, below it.</summary>
[UpdateOrder(102)]
public sealed class FollowsRow : Behaviour
{
    private const float Gap = 16;
    private const float HeightBelow = 156;

    public RectTransform row = null!;

    /// <summary>Left out where there is little room.</summary>
    public Graphic? extra;

    protected override void OnLateUpdate()
    {
        var frame = ScreenFrame.Current;
        var rect = (RectTransform)Transform;
        var (x, y) = frame.Shape == ScreenShape.Wide
            ? (row.AnchoredPosition.X + row.Size.X + Gap, row.AnchoredPosition.Y)
            : (frame.Left, -HeightBelow);
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (Vector2.UnitY, Vector2.UnitY, new Vector2(0, 0.5f));
        rect.AnchoredPosition = new Vector2(x, y);
        if (extra is not null)
        {
            extra.Enabled = frame.Shape != ScreenShape.Narrow;
        }
    }
}
