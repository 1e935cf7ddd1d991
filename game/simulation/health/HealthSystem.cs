/*
 * Turns the damage that HealthComponentUtils.ApplyDamage has gathered into lost health. Each row
 * is settled through HealthLogic, and a fall to zero is emitted through
 * HealthReachedZeroEventSystem. RespawnTimerSystem reads those events to start its countdown.
 */
using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>Counts the damage of the tick where the world decides, and tells who has no health left.</summary>
[UpdateIn<HcNetEntityPredictionGroup>]
public sealed class HealthSystem(World world) : HcNetPredictionUpdateSystem(world)
{
    private readonly Query healths = world.Query<HealthComponent>();

    protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
    {
        if (!IsAuthoritative)
        {
            return;
        }

        var deaths = World.System<HealthReachedZeroEventSystem>();
        foreach (var row in healths)
        {
            ref var health = ref row.Write<HealthComponent>();
            var before = health.Health;
            HealthLogic.UpdateDamage(ref health);
            // Only the crossing counts: 30 health with 50 damage pending drops to 0 and emits,
            // while further hits find 0 before the update and emit nothing.
            if (before > 0 && health.Health <= 0)
            {
                var source = health.DamageSourcePlayerUniqueId;
                EngineLog.Info($"entity {row.Entity.Index} emits HealthReachedZeroEvent. Destroyed by {source}");
                deaths.Emit(new HealthReachedZeroEvent(row.Entity, source));
            }
        }
    }
}
