using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>
/// On a client: puts bodies back to where they were at the start of a tick that is computed anew. A body of which the server has
/// sent something newer stays where that has put it.
/// </summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAlways]
public sealed class HcNetPrePhysicsStepSystem(World world) : EntitySystem(world)
{
    private readonly Query knownBodies = world
        .Query<HcNetPredictedPhysicsState, HcNetPredictedEntity, HcRigidbodyIndex>().Without<HcNetPredictedEntitySpawn>();

    private readonly Query predictedSpawns = world
        .Query<HcNetPredictedPhysicsState, HcNetPredictedEntity, HcRigidbodyIndex, HcNetPredictedEntitySpawn>();

    protected override void OnUpdate()
    {
        if (World.Find<HcNetClientEntitySystem>()?.Deserializer.PredictedPhysicsSnapshots is not { } histories)
        {
            return;
        }

        var build = World.System<PhysicsBuildSystem>();
        var tick = Entities.Singleton<HcNetClientTime>().currentPredictionTick;
        foreach (var row in predictedSpawns)
        {
            RestorePredictedSpawn(row, histories, build.PhysicsWorld, tick);
        }

        if (World.System<HcNetEntityPredictionGroup>().PredictionTicksThisFrame == 0)
        {
            foreach (var row in knownBodies)
            {
                RestoreKnownBody(row, histories, build.PhysicsWorld, tick);
            }
        }

        // A body that was held for the tick before is free again.
        build.RefreshMass();
        build.PhysicsWorld.Refresh();
    }

    private static void RestoreKnownBody(
        Row row, HcNetPredictedEntitySnapshotCollection<HcNetPredictedPhysicsSnapshot> histories, PhysicsWorld physics, uint tick)
    {
        var index = row.Read<HcRigidbodyIndex>().index;
        if (index >= 0
            && histories.TryGetSnapshotBuffer(row.Entity, out var history)
            && history.GetSnapshotAtTick(tick, out var state)
            && state.lastReceivedTick == row.Read<HcNetPredictedEntity>().latestReceivedTick)
        {
            state.Restore(physics, index);
        }
    }

    /// <summary>What the client has created itself is put back in every tick, and touches nothing until the tick after its first.</summary>
    private static void RestorePredictedSpawn(
        Row row, HcNetPredictedEntitySnapshotCollection<HcNetPredictedPhysicsSnapshot> histories, PhysicsWorld physics, uint tick)
    {
        var index = row.Read<HcRigidbodyIndex>().index;
        if (index < 0)
        {
            return;
        }

        var spawnedTick = row.Read<HcNetPredictedEntitySpawn>().spawnedTick;
        var history = histories.GetOrAddSnapshotBuffer(row.Entity, out _);
        if (history.Length == 0)
        {
            var latestReceivedTick = row.Read<HcNetPredictedEntity>().latestReceivedTick;
            history.AddSnapshotData(HcNetPredictedPhysicsSnapshot.Of(physics, index, spawnedTick + 1, latestReceivedTick));
        }

        var isThere = spawnedTick < tick;
        physics.Bodies[index].Collider = isThere && row.Has<PhysicsCollider>() ? row.Read<PhysicsCollider>().Value : null;
        if (isThere && history.GetSnapshotAtTick(tick, out var state))
        {
            state.Restore(physics, index);
        }
    }
}
