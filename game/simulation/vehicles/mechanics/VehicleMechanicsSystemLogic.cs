using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

public static class VehicleMechanicsSystemLogic
{
    /// <summary>
    /// Drives one vehicle for a tick. The order counts: each part feels what the ones before it did to the body. The same status,
    /// body and control always lead to the same result.
    /// </summary>
    public static void UpdateVehicleMechanics(
        ref VehicleMechanicsStatus status,
        in VehicleMechanicsData data,
        Span<SuspensionPresentationResult> suspensionResults,
        ReadOnlySpan<RaycastResult> raycastResults,
        in VehicleMechanicsTick tick,
        in StunnableComponent stunnable,
        in VehicleCollisionStatus collisionStatus,
        in VehicleControl control,
        ref PhysicsDamping damping,
        ref PhysicsMass mass,
        Body body)
    {
        ref readonly var movement = ref data.Movement;

        // Snapshots and respawns leave other values on the body than the last tick did.
        body.LocalCenterOfMass = ActionsSystemLogic.GetCenterOfMass(status, movement);
        VehicleMechanicsStatusUtils.ResetStep(ref status);

        SuspensionSystemLogic.ProcessSuspensionGroundNormal(
            ref status, data.Suspension, raycastResults, suspensionResults, body);
        SuspensionSystemLogic.CalculateAndApplySuspensionImpulses(
            tick.GravityScale, body, data.Suspension, raycastResults);
        SuspensionSystemLogic.ApplySuspensionStabilization(status, data, control, body, tick.DeltaTime);

        var ownModifiers = tick.PhysicsModifiersTable[data.ModifiersId.Id];
        var modifiers = PhysicsModifiersLogic.GetModifiersCombined(ownModifiers, status.PhysicsModifiers);
        ThrottleSystemLogic.UpdateDrag(status, ref damping, modifiers);
        SuspensionSystemLogic.UpdateAirTime(ref status, tick.DeltaTime);

        var isStunned = stunnable.IsVehicleMechanicsStunned(tick.StunnedStatesTable);
        if (!isStunned && !collisionStatus.IsStunned)
        {
            ThrottleSystemLogic.UpdateThrottle(ref status, body, movement, modifiers, control, tick);
            ThrottleSystemLogic.ApplyThrottleForces(status, body, tick.DeltaTime);
            SteeringSystemLogic.UpdateSteeringTurn(ref status, body, movement, modifiers, control);
            SteeringSystemLogic.ApplySteering(status, body);
        }

        ActionsSystemLogic.ProcessActions(
            ref status, body, movement, control, ref damping, tick.GravityScale, isStunned, tick.DeltaTime);
        mass.CenterOfMass = ActionsSystemLogic.GetCenterOfMass(status, movement);
    }
}
