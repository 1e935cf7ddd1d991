using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>A corner of an outline, counted in half columns. With whole numbers nothing is ever "nearly" on a line.</summary>
internal readonly record struct Corner(int X, int Z) : IComparable<Corner>
{
    public static Corner operator +(Corner a, Corner b) => new(a.X + b.X, a.Z + b.Z);

    public static Corner operator -(Corner a, Corner b) => new(a.X - b.X, a.Z - b.Z);

    public static Corner operator *(Corner corner, int factor) => new(corner.X * factor, corner.Z * factor);

    public static Corner operator /(Corner corner, int divisor) => new(corner.X / divisor, corner.Z / divisor);

    public static long Dot(Corner a, Corner b) => ((long)a.X * b.X) + ((long)a.Z * b.Z);

    /// <summary>Positive when the third corner lies to the left of the way from the first to the second.</summary>
    public static long Side(Corner from, Corner to, Corner corner)
    {
        var (way, offset) = (to - from, corner - from);
        return ((long)way.X * offset.Z) - ((long)offset.X * way.Z);
    }

    /// <summary>Row by row.</summary>
    public int CompareTo(Corner other) => (Z, X).CompareTo((other.Z, other.X));

    /// <summary>How far the corner is from the straight line between two others.</summary>
    public float DistanceTo(Corner from, Corner to)
    {
        var (line, offset) = ((to - from).ToVector(), (this - from).ToVector());
        var share = line == default ? 0 : Math.Clamp(Vector2.Dot(offset, line) / line.LengthSquared(), 0, 1);
        return (offset - (line * share)).Length();
    }

    public Vector2 ToVector() => new(X, Z);
}
