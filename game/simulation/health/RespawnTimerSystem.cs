/*
 * Runs a countdown for entities that have died and carry a timer. Deaths are read first and the
 * timers stepped afterwards, so a timer set in this update already loses one step in it. Expiry is
 * passed on through RespawnTimerExpiredEventSystem.
 */
using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>Lets the dead wait. When their time is up is decided where the world decides; clients only count along.</summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAlways]
public sealed class RespawnTimerSystem(World world) : HcNetPredictionUpdateSystem(world)
{
    public const float DefaultRespawnDuration = 7;

    private readonly Query timers = world.Query<RespawnTimerComponent>();

    /// <summary>In seconds.</summary>
    public float RespawnDuration { get; set; } = DefaultRespawnDuration;

    protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
    {
        foreach (var death in World.System<HealthReachedZeroEventSystem>().Events)
        {
            if (Entities.Has<RespawnTimerComponent>(death.emitterEntity))
            {
                Entities.Write<RespawnTimerComponent>(death.emitterEntity).RespawnTimer = RespawnDuration;
            }
        }

        var expired = World.System<RespawnTimerExpiredEventSystem>();
        foreach (var row in timers)
        {
            ref var timer = ref row.Write<RespawnTimerComponent>().RespawnTimer;
            // The order of the conditions matters: timers at rest are not decremented, and clients
            // still count because IsAuthoritative is tested last. A timer of 0.01 with a step of
            // 0.02 ends at -0.01, emits once and is then skipped.
            if (timer > 0 && (timer -= FixedDeltaTime) <= 0 && IsAuthoritative)
            {
                expired.Emit(new RespawnTimerExpiredEvent(row.Entity));
            }
        }
    }
}
