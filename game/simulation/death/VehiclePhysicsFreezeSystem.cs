using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Keeps the bodies of frozen vehicles out of this tick's physics step: nothing moves them and nothing touches them.</summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAlways]
public sealed class VehiclePhysicsFreezeSystem(World world) : HcNetPredictionUpdateSystem(world)
{
    private readonly Query vehicles = world.Query<VehicleEntity, VehiclePhysicsFreeze, HcRigidbodyIndex, PhysicsCollider>();

    protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
    {
        var physics = World.System<HcNetPhysicsStepSystem>().PhysicsWorld;
        foreach (var vehicle in vehicles)
        {
            var body = vehicle.Read<HcRigidbodyIndex>().In(physics);
            if (!body.IsDynamic)
            {
                continue;
            }

            // Gravity, damping and mass are read from the vehicle again in each tick.
            var isFrozen = vehicle.Read<VehiclePhysicsFreeze>().Value;
            body.Collider = isFrozen ? null : vehicle.Read<PhysicsCollider>().Value;
            if (isFrozen)
            {
                body.Fix();
            }
        }
    }
}
