using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Puts vehicles on spawn points, new ones and those that were dead, with nothing left of what they suffered.</summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateBefore<VehicleMechanicsSystem>]
public sealed class VehicleRespawnSystem(World world) : PredictionUpdateRequesterSystem<VehicleRespawnRequest>(world)
{
    protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
    {
        while (Requests.TryDequeue(out var request))
        {
            if (Entities.TryRead<HcRigidbodyIndex>(request.vehicleEntity, out var body) && body.index >= 0)
            {
                PlaceBody(request, World.System<HcNetPhysicsStepSystem>().PhysicsWorld, body.index);
                Restore(request.vehicleEntity, request.respawnTeam);
            }
        }
    }

    private void PlaceBody(in VehicleRespawnRequest request, PhysicsWorld physics, int index)
    {
        // The spawn point marks where the vehicle's anchor lands, which is on the ground below its body.
        ref readonly var movement = ref Entities.Read<VehicleMechanicsData>(request.vehicleEntity).Movement;
        var anchor = Vector3.Transform(movement.SpawnPositionAnchor, request.respawnOrientation);
        physics.Bodies[index].Pose = new RigidPose(request.respawnPosition - anchor, request.respawnOrientation);
        physics.Motions[index].CenterOfMass = movement.CenterOfMass;

        // Without mass nothing moves it for the rest of this tick, whatever the rules still do to it.
        physics.Velocities[index] = default;
    }

    private void Restore(Entity vehicle, TeamComponent.Team team)
    {
        Entities.Write<TeamComponent>(vehicle).Value = team;
        Entities.Write<HealthComponent>(vehicle).DamageAccumulated = 0;
        StunnedTargetLogic.StopStunTarget(ref Entities.Write<StunnableComponent>(vehicle), ref Entities.Write<PhysicsGravityFactor>(vehicle));
        VehicleMechanicsStatusUtils.Reset(out Entities.Write<VehicleMechanicsStatus>(vehicle));
        Entities.Write<VehiclePhysicsFreeze>(vehicle).Value = false;
        Entities.Write<InvisibleComponent>(vehicle).Value = false;
    }
}
