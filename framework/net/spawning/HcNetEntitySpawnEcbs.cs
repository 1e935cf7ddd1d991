using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>
/// Makes the changes that the spawn systems have recorded. On a client the new entities are from then on the ones that the server
/// means by their ids.
/// </summary>
[UpdateIn<HcNetEntitySpawnGroup>]
public sealed class HcNetEntitySpawnEcbs(World world) : CommandBufferSystem(world)
{
    private readonly Query newNetEntitySpawns = world.Entities
        .Query<HcNetEntity>().Without<HcNetDetectedEntity, HcNetPredictedEntitySpawn>();

    private uint previouslyReceivedTick;

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (World.Find<HcNetClientEntitySystem>() is not { } client || client.LastValidatedTick == previouslyReceivedTick)
        {
            return;
        }

        previouslyReceivedTick = client.LastValidatedTick;
        foreach (var entity in newNetEntitySpawns.CopyEntities())
        {
            var id = Entities.Read<HcNetEntity>(entity).netEntId;
            client.Register(id, entity);
            Entities.Add(entity, new HcNetDetectedEntity { netEntId = id });
        }
    }
}
