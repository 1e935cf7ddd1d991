using System.Numerics;
using Zell.Engine.Entities;

namespace Zell.Engine.Physics;

/// <summary>How hard an entity is to move and to turn, and about which point it turns. Without one nothing moves it.</summary>
public struct PhysicsMass : IComponent
{
    /// <summary>In the entity's own space.</summary>
    public Vector3 CenterOfMass;

    /// <summary>How the inertia axes are turned within the entity.</summary>
    public Quaternion InertiaRotation;

    public float InverseMass;

    /// <summary>One over the inertia about each of the inertia axes.</summary>
    public Vector3 InverseInertia;

    public static PhysicsMass Immovable => new() { InertiaRotation = Quaternion.Identity };

    /// <summary>The mass of a solid box. Its centre of mass may be set elsewhere and leaves the inertia as it is.</summary>
    public static PhysicsMass SolidBox(float mass, Vector3 size, Vector3 centerOfMass = default)
    {
        var squares = size * size;
        var inertia = new Vector3(squares.Y + squares.Z, squares.X + squares.Z, squares.X + squares.Y) * (mass / 12);
        return new PhysicsMass
        {
            CenterOfMass = centerOfMass,
            InertiaRotation = Quaternion.Identity,
            InverseMass = 1 / mass,
            InverseInertia = Vector3.One / inertia,
        };
    }
}
