/*
 * Turns the expired respawn timers that RespawnTimerExpiredEventSystem holds into
 * VehicleNeedsRespawnEvents, one per vehicle entry, and moves or restores nothing itself.
 */
using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>Asks for a spawn point for each vehicle that has been dead for long enough.</summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAlways]
public class VehicleRespawnTimerSystem(World world) : HcNetPredictionUpdateSystem(world)
{
    protected sealed override void OnPredictionUpdate(bool allowEcsStructuralChanges) => HandleRespawnTimerExpired();

    /// <summary>
    /// Subclasses change the reaction here, since the update that calls it is sealed.
    /// </summary>
    protected virtual void HandleRespawnTimerExpired()
    {
        foreach (var expired in World.System<RespawnTimerExpiredEventSystem>().Events)
        {
            // An expired timer on an entity without VehicleEntity asks for no spawn point.
            if (Entities.Has<VehicleEntity>(expired.emitterEntity))
            {
                World.System<VehicleNeedsRespawnEventSystem>().Emit(new VehicleNeedsRespawnEvent(expired.emitterEntity));
            }
        }
    }
}
