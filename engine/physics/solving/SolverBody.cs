using System.Numerics;
using System.Runtime.CompilerServices;

namespace Zell.Engine.Physics;

/// <summary>A dynamic body while its contacts are solved. All that is static is one body that nothing moves.</summary>
internal struct SolverBody
{
    internal Vector3 Linear;
    internal float InverseMass;
    internal Vector3 Angular;

    /// <summary>Whether something is so near that gravity and contacts must work hand in hand.</summary>
    internal bool IsTouched;

    /// <summary>Whether it lies on something.</summary>
    internal bool IsCarried;

    /// <summary>Whether it keeps its place although it was solved.</summary>
    internal bool IsResting;

    /// <summary>Whether it rested before as well.</summary>
    internal bool IsUnmoved;

    /// <summary>The way of the centre of mass since the step began.</summary>
    internal Vector3 Way;

    /// <summary>The turn since the step began, as an axis times a small angle.</summary>
    internal Vector3 Turn;

    internal Quaternion Rotation;
    internal Vector3 CenterOfMass;

    // The columns of the inverse inertia in world space.
    private Vector3 inertiaX;
    private Vector3 inertiaY;
    private Vector3 inertiaZ;

    internal void Start(in RigidBody body, in BodyVelocity velocity, in BodyMotion motion)
    {
        Linear = velocity.Linear;
        Angular = velocity.Angular;
        InverseMass = velocity.InverseMass;
        Rotation = body.Pose.Rotation;
        CenterOfMass = body.Pose.ToWorld(motion.CenterOfMass);

        var axes = Rotation * motion.InertiaRotation;
        var right = Vector3.Transform(Vector3.UnitX, axes);
        var up = Vector3.Transform(Vector3.UnitY, axes);
        var forward = Vector3.Transform(Vector3.UnitZ, axes);
        var (x, y, z) = (right * velocity.InverseInertia.X, up * velocity.InverseInertia.Y, forward * velocity.InverseInertia.Z);
        inertiaX = (x * right.X) + (y * up.X) + (z * forward.X);
        inertiaY = (x * right.Y) + (y * up.Y) + (z * forward.Y);
        inertiaZ = (x * right.Z) + (y * up.Z) + (z * forward.Z);
    }

    /// <summary>The spin that a turning impulse gives.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal readonly Vector3 SpinFrom(Vector3 impulse) => (inertiaX * impulse.X) + (inertiaY * impulse.Y) + (inertiaZ * impulse.Z);

    internal void Move(float deltaTime)
    {
        Way += Linear * deltaTime;
        Turn += Angular * deltaTime;
        Rotation = Quaternion.Normalize(Rotation + (new Quaternion(Angular * (deltaTime * 0.5f), 0) * Rotation));
    }
}
