using System.Numerics;

namespace Zell.Engine.Physics;

/// <summary>How a dynamic body moves and how hard it is to move. The default value is a body that nothing moves.</summary>
public record struct BodyVelocity
{
    /// <summary>The speed of the centre of mass.</summary>
    public Vector3 Linear;

    /// <summary>The spin in radians a second, in world space.</summary>
    public Vector3 Angular;

    public float InverseMass;

    /// <summary>One over the inertia about each of the body's inertia axes.</summary>
    public Vector3 InverseInertia;
}
