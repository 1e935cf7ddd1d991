using System.Numerics;

namespace Zell.Engine.Physics;

/// <summary>One body of a physics world, good until others are added or taken away: for a tick.</summary>
public readonly struct Body(PhysicsWorld world, int index)
{
    /// <summary>Whether there is such a body. Of one that doesn't exist nothing else may be asked.</summary>
    public bool Exists => (uint)index < (uint)world.BodyCount;

    public bool IsDynamic => (uint)index < (uint)world.DynamicCount;

    public ref RigidPose Pose => ref world.BodyAt(index).Pose;

    public Vector3 Position => world.BodyAt(index).Pose.Position;

    public Quaternion Rotation => world.BodyAt(index).Pose.Rotation;

    /// <summary>What others touch; nothing for a body that lets all through.</summary>
    public ref Collider? Collider => ref world.BodyAt(index).Collider;

    /// <summary>0 for what never moves.</summary>
    public float Mass => world.GetMass(index);

    /// <summary>The point about which it turns, in the world.</summary>
    public Vector3 CenterOfMass => world.GetCenterOfMass(index);

    /// <summary>The same point, seen from the body.</summary>
    public ref Vector3 LocalCenterOfMass => ref world.MotionAt(index).CenterOfMass;

    public ref Vector3 LinearVelocity => ref world.VelocityAt(index).Linear;

    /// <summary>In radians a second, in world space.</summary>
    public ref Vector3 AngularVelocity => ref world.VelocityAt(index).Angular;

    public Vector3 VelocityAt(Vector3 point) => world.GetVelocityAtPoint(index, point);

    /// <summary>Pushes at the centre of mass, which turns nothing.</summary>
    public void Push(Vector3 impulse) => world.ApplyLinearImpulse(index, impulse);

    public void Push(Vector3 impulse, Vector3 point) => world.ApplyImpulse(index, impulse, point);

    public void Turn(Vector3 impulse) => world.ApplyAngularImpulse(index, impulse);

    /// <summary>Takes speed and mass from it, so that nothing moves it for the rest of the tick.</summary>
    public void Fix() => world.VelocityAt(index) = default;
}
