/*
 * Turns the driver's pressed actions into the start of a jump, turn, drift or spin. ProcessActions
 * asks CanListenInputs first and calls ListenActionsInputs only if that allows it; UpdateActions
 * then carries on in the same tick with the state set here. The ground and air branches test the
 * actions in a fixed order and hand over to a Start method or to AccumulateAirSpin. They share
 * VehicleMechanicsStatus, where ActionState says what runs and DontListenActionsTimer holds off
 * the next press.
 */
using Zell.Clankers.Input;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

/// <summary>Which action a press begins. The first one that fits counts, and the others of the same press are lost.</summary>
public static partial class ActionsSystemLogic
{
    /// <summary>The seconds after a press in which no other is listened to.</summary>
    public const float DontListenActionsTimer = 0.1f;

    /// <summary>The seconds in the air from which on a press asks for an action in the air.</summary>
    public const float MinAirTimeToListenAirActions = 0.2f;

    /// <summary>
    /// A drift may be cut short by a new action, but jumps and AirSpinExecution run to their end,
    /// and a press during them does nothing.
    /// </summary>
    public static bool CanListenInputs(in VehicleMechanicsStatus status) =>
        status.DontListenActionsTimer <= 0
        && (status.ActionState is VehicleMechanicsActionStates.None or VehicleMechanicsActionStates.Drift
            || IsAirSpinListenInputsAllowed(status));

    /// <summary>Whether the vehicle is in a spin that the driver may go on with.</summary>
    public static bool IsAirSpinListenInputsAllowed(in VehicleMechanicsStatus status) =>
        status.ActionState == VehicleMechanicsActionStates.AirSpinExecutionAccumulative && !status.IsOnGround;

    public static void ListenActionsInputs(
        ref VehicleMechanicsStatus status,
        Body body,
        in MovementData movement,
        in VehicleControl control,
        float gravityScale)
    {
        if (control.Actions == PlayerInputActions.None)
        {
            return;
        }

        // Shortly after leaving the ground, say at an AirTimer of 0.1, a press still counts as one
        // from the ground, so a slightly late jump works. When a Jump ends, UpdateActions lifts
        // AirTimer to the limit, which opens the spins at once.
        if (status.IsOnGround || status.AirTimer < MinAirTimeToListenAirActions)
        {
            ListenActionsInputGrounded(ref status, body, movement, control, gravityScale);
        }
        else
        {
            ListenActionsInputAir(ref status, body, movement, control);
        }

        // Set even when the press began nothing, such as SpinUp on the ground. With ticks of 0.02
        // seconds it holds for about five of them.
        status.DontListenActionsTimer = DontListenActionsTimer;
    }

    public static void ListenActionsInputGrounded(
        ref VehicleMechanicsStatus status,
        Body body,
        in MovementData movement,
        in VehicleControl control,
        float gravityScale)
    {
        if (control.CheckActions(PlayerInputActions.Jump))
        {
            StartJump(ref status, body, movement, gravityScale);
        }
        else if (control.CheckActions(PlayerInputActions.Turn180))
        {
            // Only the push off the ground happens now; the state remembers the turn, which
            // UpdateTurnJump begins once the jump is over.
            const VehicleMechanicsActionStates next = VehicleMechanicsActionStates.Turn180Jump;
            StartJumpAndSpin(ref status, gravityScale, body, movement, next);
        }
        else if (control.CheckActions(PlayerInputActions.Turn90Right))
        {
            const VehicleMechanicsActionStates next = VehicleMechanicsActionStates.Turn90RightJump;
            // In a drift only the sign of the 90 counts, as its duration comes from
            // movement.DriftTime.
            ChooseAndStartTurnManeuver(ref status, gravityScale, body, movement, 90, next);
        }
        else if (control.CheckActions(PlayerInputActions.Turn90Left))
        {
            const VehicleMechanicsActionStates next = VehicleMechanicsActionStates.Turn90LeftJump;
            ChooseAndStartTurnManeuver(ref status, gravityScale, body, movement, -90, next);
        }
    }

    public static void ListenActionsInputAir(
        ref VehicleMechanicsStatus status, Body body, in MovementData movement, in VehicleControl control)
    {
        // Must come first, since StartAirSpinExecution would overwrite the time and target of a
        // running spin instead of adding to them.
        if (ListenAirAccumulativeActions(ref status, body, movement, control))
        {
            return;
        }

        var (axis, degrees) =
            control.CheckActions(PlayerInputActions.Turn90Left) ? (float3Ext.up, -90)
            : control.CheckActions(PlayerInputActions.Turn90Right) ? (float3Ext.up, 90)
            : control.CheckActions(PlayerInputActions.Turn180) ? (AutoSelectSpinDirection(body, float3Ext.up), 180)
            : control.CheckActions(PlayerInputActions.SpinUp) ? (float3Ext.right, 360)
            : control.CheckActions(PlayerInputActions.SpinDown) ? (float3Ext.right, -360)
            : control.CheckActions(PlayerInputActions.SpinRight) ? (float3Ext.up, 360)
            : control.CheckActions(PlayerInputActions.SpinLeft) ? (float3Ext.up, -360)
            : (float3Ext.up, 0);
        if (degrees != 0)
        {
            // Unlike AirSpinExecution, which follows the turn jumps, this state lets later presses
            // prolong the spin.
            const VehicleMechanicsActionStates next = VehicleMechanicsActionStates.AirSpinExecutionAccumulative;
            StartAirSpinExecution(ref status, axis, degrees, movement.AirSpinAngularVelocity, body, next);
        }
    }

    /// <summary>Adds to a running spin. True when there is one: then nothing else is begun, whatever was pressed.</summary>
    public static bool ListenAirAccumulativeActions(
        ref VehicleMechanicsStatus status, Body body, in MovementData movement, in VehicleControl control)
    {
        if (status.ActionState != VehicleMechanicsActionStates.AirSpinExecutionAccumulative)
        {
            return false;
        }

        // For Turn180 the Y of the chosen axis is 1 or -1: a vehicle spinning at -2 about its up
        // axis gets -180 and goes on the same way.
        var (axis, degrees) =
            control.CheckActions(PlayerInputActions.Turn90Left) ? (float3Ext.up, -90)
            : control.CheckActions(PlayerInputActions.Turn90Right) ? (float3Ext.up, 90)
            : control.CheckActions(PlayerInputActions.Turn180)
                ? (float3Ext.up, 180 * AutoSelectSpinDirection(body, float3Ext.up).Y)
            : control.CheckActions(PlayerInputActions.SpinUp) ? (float3Ext.right, 360)
            : (float3Ext.up, 0);
        if (degrees != 0)
        {
            AccumulateAirSpin(ref status, axis, degrees, movement.AirSpinAngularVelocity, body);
        }

        return true;
    }
}
