using System.Numerics;

namespace Zell.Engine.Physics;

/// <summary>What shapes a dynamic body's motion besides its mass.</summary>
public record struct BodyMotion
{
    /// <summary>In the body's own space. Changing it leaves the body where it is.</summary>
    public Vector3 CenterOfMass;

    /// <summary>How the inertia axes are turned within the body.</summary>
    public Quaternion InertiaRotation;

    /// <summary>The share of the speed that is lost in a second.</summary>
    public float LinearDamping;

    public float AngularDamping;

    public float GravityFactor;
}
