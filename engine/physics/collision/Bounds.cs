using System.Numerics;
using System.Runtime.CompilerServices;

namespace Zell.Engine.Physics;

/// <summary>A box along the axes of the world.</summary>
internal readonly record struct Bounds(Vector3 Min, Vector3 Max)
{
    internal static Bounds Nothing => new(new Vector3(float.MaxValue), new Vector3(float.MinValue));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal bool Overlaps(in Bounds other) => Vector3.LessThanOrEqualAll(Min, other.Max) && Vector3.LessThanOrEqualAll(other.Min, Max);

    internal Bounds Including(Vector3 point) => new(Vector3.Min(Min, point), Vector3.Max(Max, point));

    internal Bounds Including(in Bounds other) => new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));

    /// <summary>The room that the box sweeps while it moves along a way.</summary>
    internal Bounds Swept(Vector3 way) => new(Min + Vector3.Min(way, Vector3.Zero), Max + Vector3.Max(way, Vector3.Zero));

    internal Bounds Grown(float margin) => new(Min - new Vector3(margin), Max + new Vector3(margin));
}
