using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>Counts the coins that reach drop zones while the match is played. Clients are told of the scores.</summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAlways]
public sealed class CoinDropZoneScoreSystem(World world) : HcNetPredictionUpdateSystem(world)
{
    protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
    {
        if (!IsAuthoritative
            || !Entities.HasSingleton<GamemodeComponent>()
            || Entities.Singleton<GamemodeComponent>().state != GamemodeState.Playing)
        {
            return;
        }

        foreach (var delivery in World.System<CollectableDroppedInZoneEventSystem>().Events)
        {
            if (Entities.Has<CoinDropZoneEntity>(delivery.zoneEntity))
            {
                Entities.Write<ScoreComponent>(delivery.zoneEntity).Value++;
            }
        }
    }
}
