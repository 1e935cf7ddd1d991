using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>
/// Makes the changes that the rules have recorded during a predicted tick. On a client it then notes which replicated entities the
/// rules have created, and records what the tick has come to.
/// </summary>
[UpdateIn<HcNetEntityPredictionGroup>]
public sealed class HcNetEntityPredictionEndEcbs(World world) : CommandBufferSystem(world)
{
    private readonly Query spawnedPredictedEntities = world.Entities.Query<HcNetEntity>().Without<HcNetDetectedEntity>();

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (World.Find<HcNetClientEntitySystem>() is not { } client)
        {
            return;
        }

        var time = Entities.Singleton<HcNetClientTime>();
        if (time.currentPredictionTick == time.targetPredictionTick)
        {
            foreach (var entity in spawnedPredictedEntities.CopyEntities())
            {
                Entities.Add<HcNetDetectedEntity>(entity);
                Entities.Add(entity, new HcNetPredictedEntitySpawn { spawnedTick = time.currentPredictionTick });
            }
        }

        client.Deserializer.UpdateSnapshots(time.currentPredictionTick + 1);
    }
}
