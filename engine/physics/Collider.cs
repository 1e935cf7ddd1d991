using System.Collections.Immutable;
using System.Numerics;

namespace Zell.Engine.Physics;

/// <summary>What of a body others touch. It never changes, so that any number of bodies, in any number of worlds, share it.</summary>
public sealed class Collider
{
    public ImmutableArray<ConvexShape> Shapes { get; init; } = [];

    /// <summary>The surface of a static body, besides its shapes.</summary>
    public TriangleMesh? Mesh { get; init; }

    public CollisionFilter Filter { get; init; } = CollisionFilter.Everything;

    public float Friction { get; init; } = 0.5f;

    /// <summary>A trigger pushes nothing and no ray finds it, but the world tells who overlaps with it.</summary>
    public bool IsTrigger { get; init; }

    public static Collider Box(Vector3 size, CollisionFilter filter) => new() { Shapes = [ConvexShape.Box(size)], Filter = filter };

    public static Collider Sphere(Vector3 center, float radius, CollisionFilter filter) =>
        new() { Shapes = [ConvexShape.Sphere(center, radius)], Filter = filter };
}
