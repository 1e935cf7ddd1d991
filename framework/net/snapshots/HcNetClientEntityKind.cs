using Zell.Engine.Entities;
using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>
/// The entities of one kind on a client. Of those that the server knows the history holds what the server sent and, for ticks of
/// which it sent nothing, what the client computed. Those that so far only the client has created have histories of their own.
/// </summary>
internal abstract class HcNetClientEntityKind
{
    /// <summary>How many entities of the kind the server has told of.</summary>
    internal abstract int Count { get; }

    internal abstract Type EntityType { get; }

    internal abstract void ClearSpawnRequests();

    /// <summary>Whether the server has told of an entity of this kind.</summary>
    internal abstract bool Knows(int netEntId);

    /// <summary>Reads an entity's record. False when what it is built on is missing: then neither it nor what follows can be read.</summary>
    internal abstract bool Read(ref AdaptiveReader reader, in HcNetRecordHead head, uint tick, IReadOnlyDictionary<int, Entity> netEntMap);

    /// <summary>Gives all entities that the server knows their state of a tick.</summary>
    internal abstract void Apply(uint tick, IReadOnlyDictionary<int, Entity> netEntMap);

    /// <summary>Gives all entities that only the client knows their state of a tick.</summary>
    internal abstract void ApplyPredictedSpawned(uint tick);

    /// <summary>Records the state of all entities that the server knows.</summary>
    internal abstract void Save(uint tick);

    /// <summary>Records the state of all entities that only the client knows.</summary>
    internal abstract void SavePredictedSpawned(uint tick);

    internal abstract void Remove(int netEntId);

    internal abstract void RemovePredictedSpawned(Entity entity);
}

/// <inheritdoc/>
internal sealed class HcNetClientEntityKind<TEntity, TSnapshot, TSpawnRequest> : HcNetClientEntityKind
    where TEntity : struct, IComponent
    where TSnapshot : unmanaged, IHcNetEntitySnapshotData
    where TSpawnRequest : struct, IHcNetEntitySpawnRequest<TSnapshot>
{
    private readonly HcNetEntityKind<TEntity, TSnapshot, TSpawnRequest> kind;
    private readonly EntityManager entities;
    private readonly Entity spawnRequestEntity;
    private readonly Query knownEntities;
    private readonly Query predictedSpawns;
    private readonly HcNetEntitySnapshotCollection<TSnapshot> histories;
    private readonly HcNetPredictedEntitySnapshotCollection<TSnapshot> predictedSpawnHistories;

    internal HcNetClientEntityKind(HcNetEntityKind<TEntity, TSnapshot, TSpawnRequest> kind, World world, Entity spawnRequestEntity)
    {
        this.kind = kind;
        this.spawnRequestEntity = spawnRequestEntity;
        entities = world.Entities;
        entities.AddBuffer<TSpawnRequest>(spawnRequestEntity);
        knownEntities = kind.WithReplicated(
            entities.Query<TEntity, HcNetEntity, HcNetDetectedEntity>().Without<HcNetPredictedEntitySpawn>());
        predictedSpawns = kind.WithReplicated(
            entities.Query<TEntity, HcNetEntity, HcNetDetectedEntity, HcNetPredictedEntitySpawn>().With<HcNetPredictedEntity>());
        histories = new HcNetEntitySnapshotCollection<TSnapshot>(kind.Capacity);
        predictedSpawnHistories = new HcNetPredictedEntitySnapshotCollection<TSnapshot>(kind.Capacity);
    }

    internal override int Count => histories.Count;

    internal override Type EntityType => typeof(TEntity);

    internal override void ClearSpawnRequests() => entities.Buffer<TSpawnRequest>(spawnRequestEntity).Clear();

    internal override bool Knows(int netEntId) => histories.TryGetBufferIndex(netEntId, out _);

    internal override bool Read(ref AdaptiveReader reader, in HcNetRecordHead head, uint tick, IReadOnlyDictionary<int, Entity> netEntMap)
    {
        var history = histories.GetOrAddSnapshotBuffer(head.NetEntId, out var index);
        if (!head.Baselines.TryGetBasis(history, tick, out var basis))
        {
            return false;
        }

        var snapshot = HcNetSnapshotCodec.Deserialize(tick, basis, ref reader);
        if (reader.IsPastEnd)
        {
            return false;
        }

        history.RemoveAllSnapshotsWithTicksHigherThan(tick);
        history.AddSnapshotData(snapshot);
        histories.SetLatestReceivedTick(index, tick);
        if (!netEntMap.ContainsKey(head.NetEntId))
        {
            entities.Buffer<TSpawnRequest>(spawnRequestEntity).Add(new TSpawnRequest { NetEntId = head.NetEntId, Snapshot = snapshot });
        }

        return true;
    }

    internal override void Apply(uint tick, IReadOnlyDictionary<int, Entity> netEntMap)
    {
        var references = HcNetReferenceResolver.ToEntities(netEntMap);
        foreach (var row in knownEntities)
        {
            if (!TryFindHistory(row, out var index))
            {
                continue;
            }

            if (row.Has<HcNetPredictedEntity>())
            {
                row.Write<HcNetPredictedEntity>().latestReceivedTick = histories.GetLatestReceivedTick(index);
            }

            if (histories.GetBuffer(index).GetSnapshotAtTick(tick, out var snapshot))
            {
                kind.Apply(row, snapshot, references);
            }
        }
    }

    internal override void ApplyPredictedSpawned(uint tick)
    {
        foreach (var row in predictedSpawns)
        {
            if (predictedSpawnHistories.TryGetSnapshotBuffer(row.Entity, out var history)
                && history.GetSnapshotAtTick(tick, out var snapshot))
            {
                kind.Apply(row, snapshot, HcNetReferenceResolver.AsStored);
            }
        }
    }

    internal override void Save(uint tick)
    {
        foreach (var row in knownEntities)
        {
            if (TryFindHistory(row, out var index))
            {
                histories.GetBuffer(index).AddSnapshotData(SnapshotOf(row, tick));
            }
        }
    }

    internal override void SavePredictedSpawned(uint tick)
    {
        foreach (var row in predictedSpawns)
        {
            var history = predictedSpawnHistories.GetOrAddSnapshotBuffer(row.Entity, out _);

            // What the entity began with stays as it was: computing the past anew must not move its start.
            var isStart = tick <= row.Read<HcNetPredictedEntitySpawn>().spawnedTick + 1;
            if (!isStart || !history.HasSnapshotAtTick(tick))
            {
                history.AddSnapshotData(SnapshotOf(row, tick));
            }
        }
    }

    internal override void Remove(int netEntId) => histories.RemoveNetworkEntity(netEntId);

    internal override void RemovePredictedSpawned(Entity entity) => predictedSpawnHistories.RemoveEntity(entity);

    private TSnapshot SnapshotOf(Row row, uint tick)
    {
        var snapshot = new TSnapshot { Tick = tick };
        kind.Save(row, ref snapshot, HcNetReferenceResolver.AsStored);
        return snapshot;
    }

    private bool TryFindHistory(Row row, out int index)
    {
        ref var identity = ref row.Write<HcNetEntity>();
        if (identity.snapshotBufferIndex < 0 && histories.TryGetBufferIndex(identity.netEntId, out var found))
        {
            identity.snapshotBufferIndex = found;
        }

        index = identity.snapshotBufferIndex;
        return index >= 0;
    }
}
