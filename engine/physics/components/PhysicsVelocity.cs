using System.Numerics;
using Zell.Engine.Entities;

namespace Zell.Engine.Physics;

/// <summary>How an entity moves. It makes the entity a dynamic body; with a collider alone it is a static one.</summary>
public struct PhysicsVelocity : IComponent
{
    /// <summary>The speed of the centre of mass.</summary>
    public Vector3 Linear;

    /// <summary>The spin in radians a second, in world space.</summary>
    public Vector3 Angular;
}
