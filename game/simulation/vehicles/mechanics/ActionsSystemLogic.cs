using System.Numerics;
using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

/// <summary>What a vehicle does besides driving: jumps, turns in the air, drifts. This part carries an action out.</summary>
public static partial class ActionsSystemLogic
{
    /// <summary>On ground that is flatter than this (as a cosine) vehicles jump straight up.</summary>
    public const float JumpImpulseMinUpDot = 0.8f;

    /// <summary>The seconds before its end from which on a spin is trimmed to end where it shall.</summary>
    public const float AirSpinMinTimeToCorrectSpeed = 0.2f;

    private const float JumpIsOverSpeed = 0.5f;

    public static readonly Vector3 AirSpinCenterOfMass = Vector3.Zero;

    /// <summary>Listens to the driver when that is allowed, and goes on with the present action.</summary>
    public static void ProcessActions(
        ref VehicleMechanicsStatus status,
        Body body,
        in MovementData movement,
        in VehicleControl control,
        ref PhysicsDamping damping,
        float gravityScale,
        bool stunned,
        float deltaTime)
    {
        if (stunned)
        {
            ResetActions(ref status);
            return;
        }

        if (CanListenInputs(status))
        {
            ListenActionsInputs(ref status, body, movement, control, gravityScale);
        }

        UpdateActions(ref status, body, movement, ref damping, deltaTime);
    }

    public static void ResetActions(ref VehicleMechanicsStatus status)
    {
        status.ActionState = VehicleMechanicsActionStates.None;
        status.ActionTime = 0;
        status.ActionSpinAxis = status.ActionSpinTarget = Vector3.Zero;
        status.DontListenActionsTimer = 0;
    }

    /// <summary>The point about which the vehicle turns. It depends on nothing but the action, so that peers agree on it.</summary>
    public static Vector3 GetCenterOfMass(in VehicleMechanicsStatus status, in MovementData movement) => status.ActionState switch
    {
        VehicleMechanicsActionStates.Drift => movement.DriftCenterOfMass,
        VehicleMechanicsActionStates.AirSpinExecution or VehicleMechanicsActionStates.AirSpinExecutionAccumulative => AirSpinCenterOfMass,
        _ => movement.CenterOfMass,
    };

    public static void UpdateActions(
        ref VehicleMechanicsStatus status,
        Body body,
        in MovementData movement,
        ref PhysicsDamping damping,
        float deltaTime)
    {
        status.DontListenActionsTimer = Scalar.Max(status.DontListenActionsTimer - deltaTime, 0);
        var isOver = false;
        switch (status.ActionState)
        {
            case VehicleMechanicsActionStates.Jump:
                isOver = UpdateJump(status, body);
                if (isOver)
                {
                    // The driver may go on in the air at once.
                    status.AirTimer = Scalar.Max(status.AirTimer, MinAirTimeToListenAirActions);
                    StartJumpAngularImpulse(movement, body);
                }

                break;
            case VehicleMechanicsActionStates.Turn180Jump:
                UpdateTurnJump(ref status, body, 180, movement.TurnSpin180AngularVelocity, autoSelectDirection: true);
                break;
            case VehicleMechanicsActionStates.Turn90RightJump:
                UpdateTurnJump(ref status, body, 90, movement.TurnSpin180AngularVelocity, autoSelectDirection: false);
                break;
            case VehicleMechanicsActionStates.Turn90LeftJump:
                UpdateTurnJump(ref status, body, -90, movement.TurnSpin180AngularVelocity, autoSelectDirection: false);
                break;
            case VehicleMechanicsActionStates.AirSpinExecution:
            case VehicleMechanicsActionStates.AirSpinExecutionAccumulative:
                isOver = UpdateAirSpinExecution(ref status, body, ref damping, deltaTime);
                break;
            case VehicleMechanicsActionStates.Drift:
                isOver = UpdateDrift(ref status, body, movement, deltaTime);
                break;
            default:
                isOver = true;
                break;
        }

        if (isOver)
        {
            status.ActionState = VehicleMechanicsActionStates.None;
        }
    }

    /// <summary>Keeps the vehicle level while it leaves the ground. True once it has, or has failed to.</summary>
    public static bool UpdateJump(in VehicleMechanicsStatus status, Body body)
    {
        StabilizeAngularVelocity(body, float3Ext.up);
        return !status.IsOnGround || body.LinearVelocity.Y <= JumpIsOverSpeed;
    }

    public static void UpdateTurnJump(
        ref VehicleMechanicsStatus status,
        Body body,
        float degreesTargetTurn,
        float spinVelocity,
        bool autoSelectDirection)
    {
        if (UpdateJump(status, body))
        {
            var axis = autoSelectDirection ? AutoSelectSpinDirection(body, float3Ext.up) : float3Ext.up;
            const VehicleMechanicsActionStates next = VehicleMechanicsActionStates.AirSpinExecution;
            StartAirSpinExecution(ref status, axis, degreesTargetTurn, spinVelocity, body, next);
        }
    }

    /// <summary>Spins the vehicle so that it looks at its target when the time is up. True once the spin is over.</summary>
    public static bool UpdateAirSpinExecution(
        ref VehicleMechanicsStatus status, Body body, ref PhysicsDamping damping, float deltaTime)
    {
        if (status.IsOnGround || status.ActionTime <= GadgetComponent.TimeTolerance)
        {
            body.AngularVelocity = Vector3.Zero;
            return true;
        }

        var spin = status.ActionSpinAxis;
        var forward = body.Rotation.Forward();
        var angleLeft = float3Ext.Angle(forward, status.ActionSpinTarget) * Scalar.DegreesToRadians;
        if (angleLeft < (spin * deltaTime).Magnitude() && status.ActionTime <= AirSpinMinTimeToCorrectSpeed)
        {
            spin = spin.NormalizedSafe() * (angleLeft / Scalar.Max(deltaTime, status.ActionTime));
        }

        SetLocalAngularVelocity(body, spin);
        damping.Angular = 0;
        status.ActionTime -= deltaTime;
        return false;
    }

    /// <summary>Swings the vehicle round, ever more slowly. True once the drift is over.</summary>
    public static bool UpdateDrift(
        ref VehicleMechanicsStatus status, Body body, in MovementData movement, float deltaTime)
    {
        if (status.ActionTime <= GadgetComponent.TimeTolerance || !status.IsOnGround)
        {
            return true;
        }

        status.ActionTime -= deltaTime;
        var left = Scalar.Saturate(status.ActionTime / movement.DriftTime);
        var swing = Vector3.Transform(status.ActionSpinAxis * left, body.Rotation);
        body.AngularVelocity = swing + (body.AngularVelocity * ((1 - left) * (1 - left)));
        return false;
    }

    /// <summary>Keeps a share of the vehicle's spin about each of its own axes.</summary>
    public static void StabilizeAngularVelocity(Body body, Vector3 localAngularDampening) =>
        SetLocalAngularVelocity(body, GetLocalAngularVelocity(body) * localAngularDampening);

    /// <summary>The vehicle's spin about its own axes.</summary>
    public static Vector3 GetLocalAngularVelocity(Body body) =>
        Vector3.Transform(body.AngularVelocity, Quaternion.Conjugate(body.Rotation));

    public static void SetLocalAngularVelocity(Body body, Vector3 localAngularVelocityTarget) =>
        body.AngularVelocity = Vector3.Transform(localAngularVelocityTarget, body.Rotation);
}
