using System.Numerics;
using Zell.Engine.Entities;

namespace Zell.Engine.Physics;

/// <summary>A straight line through a physics world, and what may stop it.</summary>
public readonly record struct RayInput(Vector3 Start, Vector3 End, CollisionFilter Filter);

/// <summary>Where a ray or a moved shape met a body.</summary>
public struct RayHit
{
    /// <summary>How far from start to end, from 0 to 1.</summary>
    public float Fraction;

    public int BodyIndex;
    public Entity Entity;

    /// <summary>The point of the body that was met.</summary>
    public Vector3 Position;

    /// <summary>Points out of the body's surface; against the ray when that started inside.</summary>
    public Vector3 Normal;
}
