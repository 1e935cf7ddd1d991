using System.Numerics;
using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

/// <summary>How each action begins.</summary>
public static partial class ActionsSystemLogic
{
    /// <summary>With this on, slow vehicles would turn by 90 degrees with a jump. It is off: they drift like fast ones.</summary>
    public static readonly bool EnableJumpForTurn90InsteadOfDrift;

    /// <summary>The share of the top speed up to which a vehicle is slow in that sense.</summary>
    public const float MinSpeedPercentToDrift = 0.25f;

    public static void StartJump(
        ref VehicleMechanicsStatus status, Body body, in MovementData movement, float gravityScale)
    {
        status.ActionState = VehicleMechanicsActionStates.Jump;
        StartJumpImpulse(status, movement.JumpImpulse * gravityScale, body);
    }

    public static void StartJumpAndSpin(
        ref VehicleMechanicsStatus status,
        float gravityScale,
        Body body,
        in MovementData movement,
        VehicleMechanicsActionStates nextState)
    {
        status.ActionState = nextState;
        StartJumpImpulse(status, movement.TurnJumpImpulse * gravityScale, body);
    }

    /// <summary>Throws the vehicle off the ground. What speed it has into the ground is taken from it first.</summary>
    public static void StartJumpImpulse(in VehicleMechanicsStatus status, float impulse, Body body)
    {
        var isFlat = Vector3.Dot(status.GroundNormal, float3Ext.up) >= JumpImpulseMinUpDot;
        var direction = isFlat ? float3Ext.up : status.GroundNormal;
        var speed = impulse + Scalar.Max(-Vector3.Dot(direction, body.LinearVelocity), 0);
        body.Push(direction * (speed * body.Mass));
    }

    public static void ChooseAndStartTurnManeuver(
        ref VehicleMechanicsStatus status,
        float gravityScale,
        Body body,
        in MovementData movement,
        float turnDegreesTarget,
        VehicleMechanicsActionStates nextJumpAndTurnState)
    {
        if (EnableJumpForTurn90InsteadOfDrift)
        {
            var forward = VehicleMechanicsStatusUtils.GetForwardProjectedOnGround(status, body);
            var speed = Vector3.Dot(forward, body.LinearVelocity);
            if (Scalar.Saturate(speed / movement.MaxSpeed) <= MinSpeedPercentToDrift)
            {
                StartJumpAndSpin(ref status, gravityScale, body, movement, nextJumpAndTurnState);
                return;
            }
        }

        StartDriftManeuver(ref status, movement, turnDegreesTarget);
    }

    public static void StartDriftManeuver(ref VehicleMechanicsStatus status, in MovementData movement, float turnTargetDegrees)
    {
        status.ActionState = VehicleMechanicsActionStates.Drift;
        status.ActionTime = movement.DriftTime;

        // Twice the mean, since it falls to nothing during the drift.
        status.ActionSpinAxis = float3Ext.up * (Scalar.Sign(turnTargetDegrees) * movement.DriftAngularVelocity * 2);
    }

    /// <summary>Begins a spin about an axis of the vehicle.</summary>
    public static void StartAirSpinExecution(
        ref VehicleMechanicsStatus status,
        Vector3 spinAxis,
        float turnTargetDegrees,
        float spinVelocity,
        Body body,
        VehicleMechanicsActionStates nextState)
    {
        status.ActionState = nextState;
        status.ActionTime = MathF.Abs(turnTargetDegrees * Scalar.DegreesToRadians) / spinVelocity;
        status.ActionSpinAxis = spinAxis * (Scalar.Sign(turnTargetDegrees) * spinVelocity);
        status.ActionSpinTarget = (body.Rotation * Quaternion.AboutAxis(spinAxis, turnTargetDegrees)).Forward();
    }

    /// <summary>Goes on spinning after the present spin, perhaps about another axis.</summary>
    public static void AccumulateAirSpin(
        ref VehicleMechanicsStatus status,
        Vector3 spinAxis,
        float turnTargetDegrees,
        float spinVelocity,
        Body body)
    {
        var target = Quaternion.LookRotation(status.ActionSpinTarget, body.Rotation.Up());
        status.ActionState = VehicleMechanicsActionStates.AirSpinExecutionAccumulative;
        status.ActionTime = Scalar.Max(status.ActionTime, 0) + (MathF.Abs(turnTargetDegrees * Scalar.DegreesToRadians) / spinVelocity);
        status.ActionSpinAxis = spinAxis * (Scalar.Sign(turnTargetDegrees) * spinVelocity);
        status.ActionSpinTarget = (target * Quaternion.AboutAxis(spinAxis, turnTargetDegrees)).Forward();
    }

    /// <summary>The axis, turned round when the vehicle already spins the other way.</summary>
    public static Vector3 AutoSelectSpinDirection(Body body, Vector3 spinAxis)
    {
        var spin = GetLocalAngularVelocity(body).Y;
        return MathF.Abs(spin) > 0.1f ? spinAxis * Scalar.Sign(spin) : spinAxis;
    }

    /// <summary>The spin that a kind of vehicle gets when it leaves the ground, seen in the direction of its travel.</summary>
    public static void StartJumpAngularImpulse(in MovementData movement, Body body)
    {
        var up = body.Rotation.Up();
        var direction = body.LinearVelocity.ProjectOnPlane(up).NormalizedSafe();
        var frame = Quaternion.LookRotationSafe(direction, up);
        body.Turn(Vector3.Transform(movement.JumpAngularImpulse, frame) * body.Mass);
    }
}
