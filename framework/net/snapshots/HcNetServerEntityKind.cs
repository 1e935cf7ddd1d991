using Zell.Engine.Entities;
using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>The entities of one kind on a server, with their histories.</summary>
internal abstract class HcNetServerEntityKind
{
    /// <summary>Records the state of every entity.</summary>
    internal abstract void Save(uint tick);

    /// <summary>Adds every entity to the list of those that clients are to be sent.</summary>
    internal abstract void AddTo(List<HcNetSentEntity> entities, int kind);

    /// <summary>Writes an entity's record of this tick.</summary>
    internal abstract void Write(ref AdaptiveWriter writer, in HcNetEntity entity, in HcNetBaselines baselines, uint tick);

    internal abstract bool Remove(int netEntId);
}

/// <inheritdoc/>
internal sealed class HcNetServerEntityKind<TEntity, TSnapshot, TSpawnRequest>(
    HcNetEntityKind<TEntity, TSnapshot, TSpawnRequest> kind, World world) : HcNetServerEntityKind
    where TEntity : struct, IComponent
    where TSnapshot : unmanaged, IHcNetEntitySnapshotData
    where TSpawnRequest : struct, IHcNetEntitySpawnRequest<TSnapshot>
{
    private readonly Query entities = kind.WithReplicated(
        world.Entities.Query<TEntity, HcNetEntity, HcNetEntityServerStateComponent>());

    private readonly HcNetEntitySnapshotCollection<TSnapshot> histories = new(kind.Capacity);

    // For each history the first of its latest records that are all the same. Most things lie about.
    private uint[] unchangedSince = new uint[kind.Capacity];

    internal override void Save(uint tick)
    {
        var references = HcNetReferenceResolver.ToIds(world.Entities);
        foreach (var row in entities)
        {
            ref var identity = ref row.Write<HcNetEntity>();
            if (identity.snapshotBufferIndex < 0)
            {
                identity.snapshotBufferIndex = histories.AddNetworkEntity(identity.netEntId);
            }

            var snapshot = new TSnapshot { Tick = tick };
            kind.Save(row, ref snapshot, references);
            Add(snapshot, identity.snapshotBufferIndex);
        }
    }

    internal override void AddTo(List<HcNetSentEntity> entities, int kind)
    {
        foreach (var row in this.entities)
        {
            entities.Add(new HcNetSentEntity(kind, row.Entity, row.Read<HcNetEntity>()));
        }
    }

    internal override void Write(ref AdaptiveWriter writer, in HcNetEntity entity, in HcNetBaselines baselines, uint tick)
    {
        if (baselines.Count > 0 && tick - (uint)baselines[baselines.Count - 1] >= unchangedSince[entity.snapshotBufferIndex])
        {
            HcNetSnapshotCodec.SerializeUnchanged(ref writer, isBusy: !baselines.ShowTrend);
            return;
        }

        var history = histories.GetBuffer(entity.snapshotBufferIndex);
        baselines.TryGetBasis(history, tick, out var basis);
        HcNetSnapshotCodec.Serialize(history.GetSnapshot(history.GetSnapshotIndexAtTick(tick)), basis, ref writer);
    }

    internal override bool Remove(int netEntId) => histories.RemoveNetworkEntity(netEntId);

    private void Add(in TSnapshot snapshot, int index)
    {
        if (index >= unchangedSince.Length)
        {
            Array.Resize(ref unchangedSince, Math.Max(4, index * 2));
        }

        var history = histories.GetBuffer(index);
        var previous = history.GetSnapshotIndexAtTick(snapshot.Tick - 1);
        if (previous < 0 || !HcNetSnapshotCodec.AreEqual(snapshot, history.GetSnapshot(previous)))
        {
            unchangedSince[index] = snapshot.Tick;
        }

        history.AddSnapshotData(snapshot);
    }
}

/// <summary>An entity that clients are to be sent.</summary>
/// <param name="Kind">The place of its kind.</param>
/// <param name="Entity">The entity.</param>
/// <param name="Identity">Its id and the place of its history.</param>
internal readonly record struct HcNetSentEntity(int Kind, Entity Entity, HcNetEntity Identity);
