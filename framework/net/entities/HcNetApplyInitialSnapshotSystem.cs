using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>On a client: gives all entities their state of the tick that the server has sent last, to compute on from there.</summary>
[UpdateIn<HcFixedStepGroup>, UpdateAfter<HcNetEntitySpawnGroup>, UpdateBefore<PhysicsBuildSystem>, UpdateBefore<HcNetEntityPredictionGroup>]
public sealed class HcNetApplyInitialSnapshotSystem(World world) : EntitySystem(world)
{
    private uint previouslyReceivedTick;

    protected override void OnUpdate()
    {
        if (World.Find<HcNetClientEntitySystem>() is { } client && client.LastValidatedTick != previouslyReceivedTick)
        {
            previouslyReceivedTick = client.LastValidatedTick;
            client.Deserializer.ApplySnapshots(previouslyReceivedTick, client.NetworkEntityMap);
            client.Deserializer.ApplyPredictedSpawnedSnapshots(previouslyReceivedTick);
        }
    }
}
