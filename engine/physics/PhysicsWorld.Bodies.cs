using System.Numerics;

namespace Zell.Engine.Physics;

/// <summary>
/// What the rules of a game read and change of single bodies, by index. A change counts at once for every later call.
/// Static bodies stand still and take no notice of pushes.
/// </summary>
public sealed partial class PhysicsWorld
{
    public Vector3 GetPosition(int index) => bodies[index].Pose.Position;

    /// <summary>The body's mass; 0 when nothing moves it, so that pushes made for its mass come out as nothing.</summary>
    public float GetMass(int index) => velocities[index].InverseMass > 0 ? 1 / velocities[index].InverseMass : 0;

    /// <summary>The point about which the body turns, in the world.</summary>
    public Vector3 GetCenterOfMass(int index) => bodies[index].Pose.ToWorld(motions[index].CenterOfMass);

    public Vector3 GetLinearVelocity(int index) => velocities[index].Linear;

    /// <summary>The spin in radians a second, in world space.</summary>
    public Vector3 GetAngularVelocity(int index) => velocities[index].Angular;

    /// <summary>The speed of the body's matter at a point of the world.</summary>
    public Vector3 GetVelocityAtPoint(int index, Vector3 point) =>
        velocities[index].Linear + Vector3.Cross(velocities[index].Angular, point - GetCenterOfMass(index));

    public void SetLinearVelocity(int index, Vector3 velocity) => velocities[index].Linear = velocity;

    public void SetAngularVelocity(int index, Vector3 velocity) => velocities[index].Angular = velocity;

    /// <summary>Pushes the body at its centre of mass.</summary>
    public void ApplyLinearImpulse(int index, Vector3 impulse) => velocities[index].Linear += impulse * velocities[index].InverseMass;

    /// <summary>Pushes the body at a point of the world, which may turn it as well.</summary>
    public void ApplyImpulse(int index, Vector3 impulse, Vector3 point)
    {
        ApplyLinearImpulse(index, impulse);
        ApplyAngularImpulse(index, Vector3.Cross(point - GetCenterOfMass(index), impulse));
    }

    internal ref RigidBody BodyAt(int index) => ref bodies[index];

    internal ref BodyVelocity VelocityAt(int index) => ref velocities[index];

    internal ref BodyMotion MotionAt(int index) => ref motions[index];

    /// <summary>Turns the body about an axis in world space.</summary>
    public void ApplyAngularImpulse(int index, Vector3 impulse)
    {
        var axes = bodies[index].Pose.Rotation * motions[index].InertiaRotation;
        var local = Vector3.Transform(impulse, Quaternion.Conjugate(axes));
        velocities[index].Angular += Vector3.Transform(local * velocities[index].InverseInertia, axes);
    }
}
