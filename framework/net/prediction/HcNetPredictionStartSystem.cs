using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>
/// Opens each predicted tick. On a client it puts entities that the server does not know yet back to what they were, from the
/// second tick of an update on; for the first that is done already.
/// </summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAlways]
public sealed class HcNetPredictionStartSystem(World world) : EntitySystem(world)
{
    protected override void OnUpdate()
    {
        if (World.Find<HcNetClientEntitySystem>() is { } client && World.System<HcNetEntityPredictionGroup>().PredictionTicksThisFrame > 0)
        {
            client.Deserializer.ApplyPredictedSpawnedSnapshots(Entities.Singleton<HcNetClientTime>().currentPredictionTick);
        }
    }
}
