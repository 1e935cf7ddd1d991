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
        PhysicsWorld physics,
        int rigidbodyIndex,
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
            ListenActionsInputs(ref status, physics, rigidbodyIndex, movement, control, gravityScale);
        }

        UpdateActions(ref status, physics, rigidbodyIndex, movement, ref damping, deltaTime);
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
        PhysicsWorld physics,
        int rigidbodyIndex,
        in MovementData movement,
        ref PhysicsDamping damping,
        float deltaTime)
    {
        status.DontListenActionsTimer = Scalar.Max(status.DontListenActionsTimer - deltaTime, 0);
        var isOver = false;
        switch (status.ActionState)
        {
            case VehicleMechanicsActionStates.Jump:
                isOver = UpdateJump(status, physics, rigidbodyIndex);
                if (isOver)
                {
                    // The driver may go on in the air at once.
                    status.AirTimer = Scalar.Max(status.AirTimer, MinAirTimeToListenAirActions);
                    StartJumpAngularImpulse(movement, physics, rigidbodyIndex);
                }

                break;
            case VehicleMechanicsActionStates.Turn180Jump:
                UpdateTurnJump(ref status, physics, rigidbodyIndex, 180, movement.TurnSpin180AngularVelocity, autoSelectDirection: true);
                break;
            case VehicleMechanicsActionStates.Turn90RightJump:
                UpdateTurnJump(ref status, physics, rigidbodyIndex, 90, movement.TurnSpin180AngularVelocity, autoSelectDirection: false);
                break;
            case VehicleMechanicsActionStates.Turn90LeftJump:
                UpdateTurnJump(ref status, physics, rigidbodyIndex, -90, movement.TurnSpin180AngularVelocity, autoSelectDirection: false);
                break;
            case VehicleMechanicsActionStates.AirSpinExecution:
            case VehicleMechanicsActionStates.AirSpinExecutionAccumulative:
                isOver = UpdateAirSpinExecution(ref status, physics, rigidbodyIndex, ref damping, deltaTime);
                break;
            case VehicleMechanicsActionStates.Drift:
                isOver = UpdateDrift(ref status, physics, rigidbodyIndex, movement, deltaTime);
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
    public static bool UpdateJump(in VehicleMechanicsStatus status, PhysicsWorld physics, int rigidbodyIndex)
    {
        StabilizeAngularVelocity(physics, rigidbodyIndex, float3Ext.up);
        return !status.IsOnGround || physics.GetLinearVelocity(rigidbodyIndex).Y <= JumpIsOverSpeed;
    }

    public static void UpdateTurnJump(
        ref VehicleMechanicsStatus status,
        PhysicsWorld physics,
        int rigidbodyIndex,
        float degreesTargetTurn,
        float spinVelocity,
        bool autoSelectDirection)
    {
        if (UpdateJump(status, physics, rigidbodyIndex))
        {
            var axis = autoSelectDirection ? AutoSelectSpinDirection(physics, rigidbodyIndex, float3Ext.up) : float3Ext.up;
            const VehicleMechanicsActionStates next = VehicleMechanicsActionStates.AirSpinExecution;
            StartAirSpinExecution(ref status, axis, degreesTargetTurn, spinVelocity, physics, rigidbodyIndex, next);
        }
    }

    /// <summary>Spins the vehicle so that it looks at its target when the time is up. True once the spin is over.</summary>
    public static bool UpdateAirSpinExecution(
        ref VehicleMechanicsStatus status, PhysicsWorld physics, int rigidbodyIndex, ref PhysicsDamping damping, float deltaTime)
    {
        if (status.IsOnGround || status.ActionTime <= 0)
        {
            physics.SetAngularVelocity(rigidbodyIndex, Vector3.Zero);
            return true;
        }

        var spin = status.ActionSpinAxis;
        var forward = physics.GetRotation(rigidbodyIndex).Forward();
        var angleLeft = float3Ext.Angle(forward, status.ActionSpinTarget) * Scalar.DegreesToRadians;
        if (angleLeft < (spin * deltaTime).Magnitude() && status.ActionTime <= AirSpinMinTimeToCorrectSpeed)
        {
            spin = spin.NormalizedSafe() * (angleLeft / Scalar.Max(deltaTime, status.ActionTime));
        }

        SetLocalAngularVelocity(physics, rigidbodyIndex, spin);
        damping.Angular = 0;
        status.ActionTime -= deltaTime;
        return false;
    }

    /// <summary>Swings the vehicle round, ever more slowly. True once the drift is over.</summary>
    public static bool UpdateDrift(
        ref VehicleMechanicsStatus status, PhysicsWorld physics, int rigidbodyIndex, in MovementData movement, float deltaTime)
    {
        if (status.ActionTime <= 0 || !status.IsOnGround)
        {
            return true;
        }

        status.ActionTime -= deltaTime;
        var left = Scalar.Saturate(status.ActionTime / movement.DriftTime);
        var swing = Vector3.Transform(status.ActionSpinAxis * left, physics.GetRotation(rigidbodyIndex));
        physics.SetAngularVelocity(rigidbodyIndex, swing + (physics.GetAngularVelocity(rigidbodyIndex) * ((1 - left) * (1 - left))));
        return false;
    }

    /// <summary>Keeps a share of the vehicle's spin about each of its own axes.</summary>
    public static void StabilizeAngularVelocity(PhysicsWorld physics, int rigidbodyIndex, Vector3 localAngularDampening) =>
        SetLocalAngularVelocity(physics, rigidbodyIndex, GetLocalAngularVelocity(physics, rigidbodyIndex) * localAngularDampening);

    /// <summary>The vehicle's spin about its own axes.</summary>
    public static Vector3 GetLocalAngularVelocity(PhysicsWorld physics, int rigidbodyIndex) =>
        Vector3.Transform(physics.GetAngularVelocity(rigidbodyIndex), Quaternion.Conjugate(physics.GetRotation(rigidbodyIndex)));

    public static void SetLocalAngularVelocity(PhysicsWorld physics, int rigidbodyIndex, Vector3 localAngularVelocityTarget) =>
        physics.SetAngularVelocity(rigidbodyIndex, Vector3.Transform(localAngularVelocityTarget, physics.GetRotation(rigidbodyIndex)));
}
