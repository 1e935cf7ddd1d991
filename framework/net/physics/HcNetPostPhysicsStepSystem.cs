/*
 * Copies each predicted body's pose, velocity and motion out of the physics world into the
 * client's histories near the end of every predicted tick; without a client entity system it does
 * nothing.
 */
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>On a client: keeps where each body stands after a tick, for <see cref="HcNetPrePhysicsStepSystem"/> to put it back.</summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAlways]
public sealed class HcNetPostPhysicsStepSystem(World world) : EntitySystem(world)
{
    private readonly Query bodies = world.Query<HcNetPredictedPhysicsState, HcNetPredictedEntity, HcRigidbodyIndex>();

    protected override void OnUpdate()
    {
        if (World.Find<HcNetClientEntitySystem>()?.Deserializer.PredictedPhysicsSnapshots is not { } histories)
        {
            return;
        }

        var physics = World.System<PhysicsBuildSystem>().PhysicsWorld;
        var tick = Entities.Singleton<HcNetClientTime>().currentPredictionTick;
        foreach (var row in bodies)
        {
            var index = row.Read<HcRigidbodyIndex>().index;
            // A body spawned in tick 40 is skipped while ticks up to 40 are computed anew; its
            // state for 41 comes from the pre-step system, and tick 41 records the one for 42.
            var isThere = !row.Has<HcNetPredictedEntitySpawn>() || row.Read<HcNetPredictedEntitySpawn>().spawnedTick < tick;
            if (index >= 0 && isThere)
            {
                // Filed under the next tick, whose start this is. A known body is restored only
                // while its latest received tick still equals the one stored here.
                histories.GetOrAddSnapshotBuffer(row.Entity, out _).AddSnapshotData(
                    HcNetPredictedPhysicsSnapshot.Of(physics, index, tick + 1, row.Read<HcNetPredictedEntity>().latestReceivedTick));
            }
        }
    }
}
