using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>
/// Puts vehicles on spawn points, new ones and those that were dead, with nothing left of what they suffered. It is the last to deal
/// with a death: <see cref="HealthSystem"/> tells of it, <see cref="RespawnTimerSystem"/> lets time pass,
/// <see cref="VehicleRespawnTimerSystem"/> says that it is up, and <see cref="BaseGamemodeSystem"/> chooses the place.
/// </summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAlways]
public sealed class VehicleRespawnSystem(World world) : HcNetPredictionUpdateSystem(world)
{
    private readonly Queue<VehicleRespawnRequest> respawnRequests = new();

    /// <summary>Takes requests until this system updates. Of two for the same vehicle the later one counts.</summary>
    public RespawnRequester GetRespawnRequester() => new(respawnRequests);

    protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
    {
        while (respawnRequests.TryDequeue(out var request))
        {
            var body = Entities.BodyOf(request.vehicleEntity, World.System<HcNetPhysicsStepSystem>().PhysicsWorld);
            if (body.Exists)
            {
                PlaceBody(request, body);
                Restore(request.vehicleEntity, request.respawnTeam);
            }
        }
    }

    private void PlaceBody(in VehicleRespawnRequest request, Body body)
    {
        // The spawn point marks where the vehicle's anchor lands, which is on the ground below its body.
        ref readonly var movement = ref Entities.Read<VehicleMechanicsData>(request.vehicleEntity).Movement;
        var anchor = Vector3.Transform(movement.SpawnPositionAnchor, request.respawnOrientation);
        body.Pose = new RigidPose(request.respawnPosition - anchor, request.respawnOrientation);
        body.LocalCenterOfMass = movement.CenterOfMass;

        // Whatever the rules still do to it in this tick, it stays there.
        body.Fix();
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

    public readonly struct RespawnRequester(Queue<VehicleRespawnRequest> respawnRequests)
    {
        public void Request(in VehicleRespawnRequest request) => respawnRequests.Enqueue(request);
    }
}
