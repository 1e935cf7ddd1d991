using System.Numerics;

namespace Zell.Engine.Canvas;

/// <summary>An upright rectangle for painting: x to the right, y down from its upper left corner.</summary>
public readonly record struct Box(float X, float Y, float Width, float Height)
{
    public float Right => X + Width;

    public float Bottom => Y + Height;

    public Vector2 Centre => new(X + (Width / 2), Y + (Height / 2));

    public bool Contains(Vector2 point) => point.X >= X && point.X <= Right && point.Y >= Y && point.Y <= Bottom;

    public Box Moved(float x, float y) => this with { X = X + x, Y = Y + y };

    /// <summary>The box with each side moved outwards, or inwards for a negative amount.</summary>
    public Box Grown(float by) => new(X - by, Y - by, Width + (2 * by), Height + (2 * by));
}
