using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>Says of the vehicles among those whose time is up that they want a spawn point.</summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAfter<RespawnTimerSystem>, UpdateAlways]
public sealed class VehicleRespawnTimerSystem(World world) : HcNetPredictionUpdateSystem(world)
{
    protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
    {
        foreach (var expired in World.System<RespawnTimerExpiredEventSystem>().Events)
        {
            if (Entities.Has<VehicleEntity>(expired.emitterEntity))
            {
                World.System<VehicleNeedsRespawnEventSystem>().Emit(new VehicleNeedsRespawnEvent(expired.emitterEntity));
            }
        }
    }
}
