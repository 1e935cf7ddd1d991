/*
 * Empties the queue of explosion requests in its prediction update and turns each one into stun
 * and impulse requests for the systems that carry them out. What was hit directly comes first,
 * whatever the radius; a radius above 0 then adds the receivers in reach. Both paths obey the same
 * rule about owners and teams.
 */
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>Stuns and pushes everything within the explosions of this tick.</summary>
[UpdateIn<HcNetEntityPredictionGroup>]
public sealed class ExplosionSystem(World world) : PredictionUpdateRequesterSystem<ExplosionRequest>(world)
{
    private readonly Query receivers = world.Query<ExplosionReceiverData, Translation, Rotation>();

    protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
    {
        while (Requests.TryDequeue(out var request))
        {
            ExecuteExplosionRequest(request);
        }
    }

    private void ExecuteExplosionRequest(in ExplosionRequest request)
    {
        // A direct hit needs no distance check, but a target without ExplosionReceiverData is
        // neither stunned nor pushed.
        if (Entities.Has<ExplosionReceiverData>(request.TargetEntity)
            && ExplosionLogic.ExplosionCanAffectEntity(request.OriginEntity.entity, request.TargetEntity, Entities))
        {
            ApplyExplosionToTarget(request.TargetEntity, request);
        }

        if (request.Radius > 0)
        {
            FindTargetsAndExecuteExplosionRequest(request);
        }
    }

    private void FindTargetsAndExecuteExplosionRequest(in ExplosionRequest request)
    {
        var origin = request.OriginEntity.entity;
        var physics = World.System<HcNetPhysicsStepSystem>().PhysicsWorld;
        foreach (var receiver in receivers)
        {
            ref readonly var volume = ref receiver.Read<ExplosionReceiverData>();
            var center = Entities.PoseOf(receiver.Entity, physics).ToWorld(volume.TargetCenterOffset);
            // The direct target has had its share above and would otherwise be hit twice. The
            // origin is ruled out by name because ExplosionCanAffectEntity lets anything without
            // an owner be hurt. Radius 3 reaches a ball of radius 1 whose center is 4 away, since
            // 3 >= 4 - 1.
            if (receiver.Entity != origin
                && receiver.Entity != request.TargetEntity
                && ExplosionLogic.Reaches(request.Position, request.Radius, center, volume.VolumeRadius)
                && ExplosionLogic.ExplosionCanAffectEntity(origin, receiver.Entity, Entities))
            {
                ApplyExplosionToTarget(receiver.Entity, request);
            }
        }
    }

    private void ApplyExplosionToTarget(Entity target, in ExplosionRequest request)
    {
        var effect = request.Effect;
        World.System<StunnedTargetSystem>().CreateRequester()
            .Request(new StunTargetRequest(target, request.OriginEntity, effect.DamageData, effect.StunnedStateId));
        World.System<ImpulseSystem>().CreateRequester()
            .Request(new ImpulseRequest(effect.ImpulseData, request.Position, request.Direction, target));
    }
}
