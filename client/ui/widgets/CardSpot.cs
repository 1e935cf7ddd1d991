using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Places its rectangle on a card that is built otherwise in upright windows.</summary>
[UpdateOrder(-450)]
public sealed class CardSpot : Behaviour
{
    /// <summary>The distances from the card's left, its top and its right side, and the height.</summary>
    public Vector4 Wide { get; set; }

    /// <summary>The same for upright windows.</summary>
    public Vector4 Tall { get; set; }

    protected override void OnEnable() => Arrange();

    protected override void OnUpdate() => Arrange();

    private void Arrange()
    {
        var spot = ScreenFrame.Current.IsUpright ? Tall : Wide;
        var rect = (RectTransform)Transform;
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (Vector2.UnitY, Vector2.One, new Vector2(0, 1));
        (rect.AnchoredPosition, rect.SizeDelta) = (new Vector2(spot.X, -spot.Y), new Vector2(-spot.X - spot.Z, spot.W));
    }
}
