using Zell.Engine.Entities;

namespace Zell.Engine.Physics;

/// <summary>A body of a <see cref="PhysicsWorld"/>: where it is, its shape and whose it is.</summary>
public struct RigidBody
{
    public RigidPose Pose;

    /// <summary>Without one the body moves, but touches nothing and no query finds it.</summary>
    public Collider? Collider;

    public Entity Entity;

    /// <summary>Bits that mean something to the game only.</summary>
    public byte CustomTags;
}
