using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>
/// Stuns what gadgets and explosions have hit. What is asked for in a tick begins in the next; of several requests for the same
/// target the last one counts.
/// </summary>
[UpdateIn<HcNetEntityPredictionGroup>]
public sealed class StunnedTargetSystem(World world) : PredictionUpdateRequesterSystem<StunTargetRequest>(world)
{
    private readonly Query targets = world.Query<StunnableComponent, PhysicsGravityFactor, HcRigidbodyIndex>();

    protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
    {
        var table = World.System<StunnedStatesTableSystem>().StunnedStatesTable;
        var physics = World.System<HcNetPhysicsStepSystem>().PhysicsWorld;
        foreach (var target in targets)
        {
            Update(target, table, physics);
        }

        while (Requests.TryDequeue(out var request))
        {
            if (Entities.Has<StunnableComponent>(request.TargetEntity))
            {
                StunnedTargetLogic.StartStunTarget(
                    ref Entities.Write<StunnableComponent>(request.TargetEntity),
                    request.StunnedStateId,
                    request.DamageData,
                    request.OriginEntity.entity);
            }
        }
    }

    private void Update(in Row target, StunnedStatesTable table, PhysicsWorld physics)
    {
        ref var stunnable = ref target.Write<StunnableComponent>();
        ref var gravityFactor = ref target.Write<PhysicsGravityFactor>();
        if (StunnedTargetLogic.UpdateStartStunned(ref stunnable, table))
        {
            OnStartStunned(target, stunnable);
        }

        var body = target.Read<HcRigidbodyIndex>().In(physics);
        if (StunnedTargetLogic.UpdateStunTimer(ref stunnable, ref gravityFactor, FixedDeltaTime) && body.Exists)
        {
            var state = table[stunnable.CurrentStunnedStateId];
            StunnedTargetLogic.UpdateStunned(stunnable, ref gravityFactor, state, body, FixedDeltaTime);
        }
    }

    private void OnStartStunned(in Row target, in StunnableComponent stunnable)
    {
        if (target.Has<HealthComponent>())
        {
            World.System<PlayerLookupSystem>().TryGetPlayerInfoFromOwnedEntity(stunnable.StunnedSourceEntity, out var source);
            HealthComponentUtils.ApplyDamage(ref target.Write<HealthComponent>(), stunnable.CurrentDamageData, source.uniqueId);
        }
    }
}
