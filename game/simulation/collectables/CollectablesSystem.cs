using System.Numerics;
using System.Runtime.InteropServices;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>
/// Lets vehicles take coins, deliver them in drop zones, and lose them when they are stunned or die. It runs only where the world
/// decides. Everything is decided by how the tick began, so nobody delivers or loses a coin in the tick in which he takes it.
/// </summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAlways]
public sealed class CollectablesSystem(World world) : HcNetPredictionUpdateSystem(world)
{
    /// <summary>What lies deeper has fallen out of the level.</summary>
    private const float LowestHeight = -20;

    private readonly Query collectorQuery = world.Query<CollectorComponent, TeamComponent, Translation, Rotation>()
        .Without<CollectableDropZoneComponent>();

    private readonly Query collectableQuery = world.Query<CollectableComponent, Translation>();
    private readonly Query dropZoneQuery = world.Query<CollectableDropZoneComponent, TeamComponent, Translation>();

    /// <summary>The vehicles, and those of the tick before: some are gone since.</summary>
    private List<Collector> collectors = [];
    private List<Collector> lastCollectors = [];

    private readonly List<Collectable> collectables = [];
    private PhysicsWorld physics = null!;
    private int freed;

    protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
    {
        if (!IsAuthoritative)
        {
            return;
        }

        physics = World.System<HcNetPhysicsStepSystem>().PhysicsWorld;
        Gather();
        foreach (var row in collectableQuery)
        {
            UpdateCollectable(row.Entity, ref row.Write<CollectableComponent>(), row.Read<Translation>().Value);
        }

        foreach (var row in dropZoneQuery)
        {
            UpdateCollectableDropZone(row);
        }

        foreach (var collector in collectors)
        {
            UpdateCollector(collector);
        }

        PushDroppedCollectables();
        CountCollectables();
    }

    private void Gather()
    {
        (collectors, lastCollectors, freed) = (lastCollectors, collectors, 0);
        collectors.Clear();
        foreach (var row in collectorQuery)
        {
            var pose = Entities.PoseOf(row.Entity, physics);
            collectors.Add(new Collector(row.Entity, pose, row.Read<TeamComponent>(), row.Read<CollectorComponent>()));
        }

        collectables.Clear();
        foreach (var row in collectableQuery)
        {
            ref readonly var component = ref row.Read<CollectableComponent>();
            var holder = component.state == CollectableState.Collected ? component.collectorEntity.entity : Entity.Null;
            collectables.Add(new Collectable(row.Entity, component.state, holder));
        }
    }

    private void UpdateCollectable(Entity entity, ref CollectableComponent collectable, Vector3 position)
    {
        if (!Entities.Has<CollectorComponent>(collectable.collectorEntity.entity))
        {
            var holder = collectable.collectorEntity.entity;
            collectable.collectorEntity.entity = Entity.Null;
            if (collectable.state == CollectableState.Collected)
            {
                collectable.state = CollectableState.Idle;
                LeaveWhereItsHolderWas(entity, holder);
                return;
            }
        }

        if (position.Y < LowestHeight && collectable.state != CollectableState.Collected)
        {
            // Then another one can appear.
            Barrier.Commands.Destroy(entity);
            return;
        }

        switch (collectable.state)
        {
            case CollectableState.Dropped when CollectableLogic.UpdateTimer(ref collectable, FixedDeltaTime):
                collectable.state = CollectableState.Idle;
                break;
            case CollectableState.Deposited when CollectableLogic.UpdateTimer(ref collectable, FixedDeltaTime):
                Barrier.Commands.Destroy(entity);
                break;
        }

        if (collectable.state == CollectableState.Idle && FindCollector(position, collectable.collectionDistance) is { IsNull: false } collector)
        {
            CollectableLogic.Collect(ref collectable, collector);
        }
    }

    /// <summary>It is there when the tick ends, and until then nobody takes it.</summary>
    private void LeaveWhereItsHolderWas(Entity collectable, Entity holder)
    {
        foreach (ref readonly var collector in CollectionsMarshal.AsSpan(lastCollectors))
        {
            if (collector.Entity == holder)
            {
                var place = collector.Pose.ToWorld(CollectableLogic.CalculatePlaceInHeap(freed++));
                Barrier.Commands.Add(collectable, new Translation { Value = place });
            }
        }
    }

    /// <summary>The nearest vehicle that can take a coin, or the null entity.</summary>
    private Entity FindCollector(Vector3 position, float distance)
    {
        var (nearest, nearestSquared) = (Entity.Null, distance * distance);
        foreach (ref readonly var collector in CollectionsMarshal.AsSpan(collectors))
        {
            var squared = (collector.Pose.Position - position).SqrMagnitude();
            if (collector.Component.canCollect && (squared < nearestSquared || (nearest.IsNull && squared <= nearestSquared)))
            {
                (nearest, nearestSquared) = (collector.Entity, squared);
            }
        }

        return nearest;
    }

    private void UpdateCollectableDropZone(in Row zone)
    {
        foreach (ref readonly var collector in CollectionsMarshal.AsSpan(collectors))
        {
            if (CollectableDropZoneLogic.IsCollectorCarryingCollectables(collector.Component)
                && CollectableDropZoneLogic.IsValidDropZoneForCollectorTeam(zone.Read<TeamComponent>(), collector.Team)
                && CollectableDropZoneLogic.IsCollectorInsideDropZone(
                    zone.Read<CollectableDropZoneComponent>(), zone.Read<Translation>().Value, collector.Pose.Position))
            {
                AcceptCollectablesFromCollector(zone.Entity, collector.Entity);
            }
        }
    }

    private void AcceptCollectablesFromCollector(Entity zone, Entity collector)
    {
        foreach (ref var collectable in CollectionsMarshal.AsSpan(collectables))
        {
            if (collectable.Holder == collector)
            {
                // Nobody holds it any more: neither another zone nor a stun in the same tick gets it.
                collectable.Holder = Entity.Null;
                CollectableLogic.Deposit(ref Entities.Write<CollectableComponent>(collectable.Entity), zone);
                World.System<CollectableDroppedInZoneEventSystem>().Emit(new CollectableDroppedInZoneEvent(collectable.Entity, zone));
            }
        }
    }

    private void UpdateCollector(in Collector collector)
    {
        var isStunned = Entities.TryRead<StunnableComponent>(collector.Entity, out var stunnable) && stunnable.IsStunned;
        var isDead = Entities.TryRead<HealthComponent>(collector.Entity, out var health) && health.Health <= 0;
        if (!isStunned && !isDead)
        {
            Entities.Write<CollectorComponent>(collector.Entity).canCollect = true;
        }
        else if (CollectableDropZoneLogic.IsCollectorCarryingCollectables(collector.Component))
        {
            Entities.Write<CollectorComponent>(collector.Entity).canCollect = false;
            DropCollectables(collector);
        }
    }

    private void DropCollectables(in Collector collector)
    {
        var index = 0;
        foreach (ref readonly var collectable in CollectionsMarshal.AsSpan(collectables))
        {
            if (collectable.Holder == collector.Entity)
            {
                var push = CollectableLogic.CalculateDropPushForce(
                    collector.Pose.Rotation, index++, collector.Component.collectablesCount);
                CollectableLogic.Drop(ref Entities.Write<CollectableComponent>(collectable.Entity), push);

                // Under somebody who lies on his back is the floor, and a coin in there falls out below.
                var place = collector.Pose.ToWorld(collector.Component.collectableDropOffset);
                place.Y = Scalar.Max(place.Y, collector.Pose.Position.Y);

                // Until the end of the tick its body is where it was taken, and would take it back there.
                Barrier.Commands.Add(collectable.Entity, new Translation { Value = place });
            }
        }
    }

    /// <summary>Throws off what was dropped in the last tick.</summary>
    private void PushDroppedCollectables()
    {
        foreach (ref readonly var collectable in CollectionsMarshal.AsSpan(collectables))
        {
            if (collectable.State == CollectableState.StartDrop)
            {
                ref var coin = ref Entities.Write<CollectableComponent>(collectable.Entity);
                CollectableLogic.PushDroppedCollectable(ref coin, Entities.BodyOf(collectable.Entity, physics));
            }
        }
    }

    private void CountCollectables()
    {
        foreach (var row in collectorQuery)
        {
            row.Write<CollectorComponent>().collectablesCount = 0;
        }

        foreach (var row in collectableQuery)
        {
            ref readonly var collectable = ref row.Read<CollectableComponent>();
            if (collectable.state == CollectableState.Collected)
            {
                Entities.Write<CollectorComponent>(collectable.collectorEntity.entity).collectablesCount++;
            }
        }
    }

    /// <summary>A vehicle as the tick found it.</summary>
    private readonly record struct Collector(Entity Entity, RigidPose Pose, TeamComponent Team, CollectorComponent Component);

    /// <summary>A coin as the tick found it. The holder is null once he has delivered it.</summary>
    private record struct Collectable(Entity Entity, CollectableState State, Entity Holder);
}
