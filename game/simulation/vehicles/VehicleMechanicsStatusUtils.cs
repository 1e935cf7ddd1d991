using System.Numerics;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

public static class VehicleMechanicsStatusUtils
{
    public static void Reset(out VehicleMechanicsStatus status) => status = new VehicleMechanicsStatus { GroundNormal = float3Ext.up };

    /// <summary>Begins a tick: forces start at zero, and what was asked for in the last tick comes into force.</summary>
    public static void ResetStep(ref VehicleMechanicsStatus status)
    {
        status.SteeringAngularVelocity = status.ThrottleForce = status.LateralFrictionForce = Vector3.Zero;
        status.PhysicsModifiers = status.PhysicsModifiersToAdd;
        status.PhysicsModifiersToAdd = 0;
    }

    public static void AddPhysicsModifiers(ref VehicleMechanicsStatus status, uint mask) => status.PhysicsModifiersToAdd |= mask;

    /// <summary>Where the vehicle looks, along the ground.</summary>
    public static Vector3 GetForwardProjectedOnGround(in VehicleMechanicsStatus status, Body body) =>
        body.Rotation.Forward().ProjectOnPlane(status.GroundNormal).NormalizedSafe();

    /// <summary>The vehicle's right, along the ground.</summary>
    public static Vector3 GetRightProjectedOnGround(in VehicleMechanicsStatus status, Body body) =>
        body.Rotation.Right().ProjectOnPlane(status.GroundNormal).NormalizedSafe();

    public static bool IsInTurnJumpState(in VehicleMechanicsStatus status) =>
        status.ActionState is >= VehicleMechanicsActionStates.Turn180Jump and <= VehicleMechanicsActionStates.AirSpinExecution;

    public static bool IsDoingDriftManeuver(in VehicleMechanicsStatus status) => status.ActionState == VehicleMechanicsActionStates.Drift;
}
