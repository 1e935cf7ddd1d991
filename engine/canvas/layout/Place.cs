using System.Numerics;
using Zell.Engine.Scenes;

namespace Zell.Engine.Canvas;

/// <summary>
/// Says where on the screen its rectangle is, as four lengths: x and y of its upper left corner, width and height, such as
/// <c>"R-304 B-128 304 128"</c>. Other shapes of the screen may have places of their own; "none" hides it there. What it hangs
/// from covers the whole screen.
/// </summary>
/// <inheritdoc cref="PlaceFormula"/>
[UpdateOrder(-500)]
public sealed class Place : Behaviour
{
    private const string Hidden = "none";

    private readonly PlaceFormula[]?[] formulas = new PlaceFormula[]?[4];
    private readonly string?[] texts = new string?[4];
    private ScreenFrame? arranged;

    /// <summary>Where it is, unless its shape says something else.</summary>
    public string? At
    {
        get => texts[(int)ScreenShape.Wide];
        set => Set(ScreenShape.Wide, value);
    }

    public string? Narrow
    {
        get => texts[(int)ScreenShape.Narrow];
        set => Set(ScreenShape.Narrow, value);
    }

    /// <summary>In all upright windows that have no lower one of their own.</summary>
    public string? Tall
    {
        get => texts[(int)ScreenShape.Tall];
        set => Set(ScreenShape.Tall, value);
    }

    public string? Low
    {
        get => texts[(int)ScreenShape.Low];
        set => Set(ScreenShape.Low, value);
    }

    /// <summary>Gives it one place for all shapes, or another one where the screen is upright.</summary>
    public void MoveTo(string place, string? tall = null)
    {
        (At, Narrow, Tall, Low) = (place, null, tall, null);
        Arrange();
    }

    /// <summary>Done by itself whenever the screen changes; call it to know the place at once.</summary>
    public void Arrange()
    {
        var frame = ScreenFrame.Current;
        if (arranged == frame)
        {
            return;
        }

        arranged = frame;
        var shape = frame.Shape;
        var found = shape == ScreenShape.Low && texts[(int)shape] is null ? ScreenShape.Tall : shape;
        found = texts[(int)found] is null ? ScreenShape.Wide : found;
        var rect = (RectTransform)Transform;
        rect.LocalScale = new Vector3(texts[(int)found] == Hidden ? 0 : 1);
        if (formulas[(int)found] is not { } place)
        {
            return;
        }

        var size = new Vector2(place[2].In(frame), place[3].In(frame));
        var corner = new Vector2(place[0].In(frame), place[1].In(frame));
        (rect.AnchorMin, rect.AnchorMax, rect.SizeDelta) = (Vector2.UnitY, Vector2.UnitY, size);
        rect.AnchoredPosition = new Vector2(corner.X + (size.X * rect.Pivot.X), -corner.Y - (size.Y * (1 - rect.Pivot.Y)));
    }

    protected override void OnEnable() => Arrange();

    protected override void OnUpdate() => Arrange();

    private void Set(ScreenShape shape, string? text)
    {
        texts[(int)shape] = text;
        formulas[(int)shape] = text is null or Hidden ? null : PlaceFormula.ParseFour(text);
        arranged = null;
    }
}
