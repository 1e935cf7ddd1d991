using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>On a client: forgets what was known of the entities that are gone.</summary>
[UpdateIn<HcNetPostSimGroup>, UpdateAfter<HcNetRpcSendSystem>, UpdateAlways]
public sealed class HcNetClientEntityEndSystem(World world) : EntitySystem(world)
{
    private readonly Query destroyedEntities = world.Query<HcNetDetectedEntity>().Without<HcNetEntity>();

    protected override void OnUpdate()
    {
        foreach (var entity in destroyedEntities.CopyEntities())
        {
            var client = World.System<HcNetClientEntitySystem>();
            if (Entities.Has<HcNetPredictedEntitySpawn>(entity))
            {
                client.Deserializer.UnregisterPredictedSpawnSnapshot(entity);
            }
            else
            {
                client.Unregister(Entities.Read<HcNetDetectedEntity>(entity).netEntId, entity);
            }

            Entities.Remove<HcNetPredictedEntitySpawn>(entity);
            Entities.Remove<HcNetDetectedEntity>(entity);
        }
    }
}
