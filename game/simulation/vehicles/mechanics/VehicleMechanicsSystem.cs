/*
 * Gathers once per predicted tick what the vehicles share (suspension raycasts, gravity, physics
 * world, lookup tables), then runs the mechanics of each queried vehicle with it. The system keeps
 * no vehicle state itself: status, damping and mass are written back to the components, while
 * pushes go straight to the physics body.
 */
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Drives all vehicles, once in each predicted tick.</summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAlways]
public sealed class VehicleMechanicsSystem(World world) : HcNetPredictionUpdateSystem(world)
{
    /// <summary>The gravity that vehicles are made for.</summary>
    public const float DefaultGravity = -9.81f;

    /// <summary>
    /// Positive because it divides a length; it has to match the size of DefaultGravity, or normal
    /// gravity would no longer give a scale of 1.
    /// </summary>
    public const float DefaultGravityAbs = 9.81f;

    /// <summary>
    /// The loop reads each of these components except HcNetPredictedEntity, which only narrows the
    /// selection.
    /// </summary>
    private readonly Query vehicles = world.Query<VehicleMechanicsStatus, VehicleMechanicsData, VehicleControl>()
        .With<VehicleCollisionStatus, StunnableComponent, Buffer<SuspensionPresentationResult>>()
        .With<PhysicsDamping, PhysicsMass, HcRigidbodyIndex, HcNetPredictedEntity>();

    protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
    {
        var raycastResults = World.System<RaycastPerformRequestsSystem>().GetRaycastResults(RaycastRequestContext.Suspension);
        var gravity = SystemUtils.GetGravity(this);
        var physics = World.System<HcNetPhysicsStepSystem>().PhysicsWorld;
        // GravityScale compares lengths only, so a pull of 19.62 gives 2 whatever its direction,
        // and no gravity gives 0.
        var tick = new VehicleMechanicsTick
        {
            GravityDir = gravity.NormalizedSafe(),
            GravityLength = gravity.Magnitude(),
            GravityScale = gravity.Magnitude() / DefaultGravityAbs,
            StunnedStatesTable = World.System<StunnedStatesTableSystem>().StunnedStatesTable,
            PhysicsModifiersTable = World.System<PhysicsModifiersTableSystem>().PhysicsModifiersTable,
            DeltaTime = FixedDeltaTime,
        };
        foreach (var vehicle in vehicles)
        {
            // The refs let the logic change the components in place; a copy would lose timers such
            // as AutoBrakeTimer between ticks.
            VehicleMechanicsSystemLogic.UpdateVehicleMechanics(
                ref vehicle.Write<VehicleMechanicsStatus>(),
                vehicle.Read<VehicleMechanicsData>(),
                vehicle.Buffer<SuspensionPresentationResult>().Span,
                raycastResults[vehicle.Entity],
                tick,
                vehicle.Read<StunnableComponent>(),
                vehicle.Read<VehicleCollisionStatus>(),
                vehicle.Read<VehicleControl>(),
                ref vehicle.Write<PhysicsDamping>(),
                ref vehicle.Write<PhysicsMass>(),
                vehicle.Read<HcRigidbodyIndex>().In(physics));
        }
    }
}
