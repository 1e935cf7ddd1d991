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

    /// <summary>The records on which an entity's new one can be built, by what the client has of it.</summary>
    internal abstract HcNetBaselines FindBaselines(
        in HcNetEntity entity, in HcNetEntityPriorityUpdateState sent, in HcNetSnapshotAckComponent ack, uint tick);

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
            histories.GetBuffer(identity.snapshotBufferIndex).AddSnapshotData(snapshot);
        }
    }

    internal override void AddTo(List<HcNetSentEntity> entities, int kind)
    {
        foreach (var row in this.entities)
        {
            entities.Add(new HcNetSentEntity(kind, row.Entity, row.Read<HcNetEntity>()));
        }
    }

    internal override HcNetBaselines FindBaselines(
        in HcNetEntity entity, in HcNetEntityPriorityUpdateState sent, in HcNetSnapshotAckComponent ack, uint tick) =>
        ack.GetBaselineTicksForEntity(histories.GetBuffer(entity.snapshotBufferIndex), sent, tick);

    internal override void Write(ref AdaptiveWriter writer, in HcNetEntity entity, in HcNetBaselines baselines, uint tick)
    {
        var history = histories.GetBuffer(entity.snapshotBufferIndex);
        baselines.TryGetBase(history, tick, out var baseline);
        HcNetSnapshotCodec.Serialize(history.GetSnapshot(history.GetSnapshotIndexAtTick(tick)), baseline, ref writer);
    }

    internal override bool Remove(int netEntId) => histories.RemoveNetworkEntity(netEntId);
}

/// <summary>An entity that clients are to be sent.</summary>
/// <param name="Kind">The place of its kind.</param>
/// <param name="Entity">The entity.</param>
/// <param name="Identity">Its id and the place of its history.</param>
internal readonly record struct HcNetSentEntity(int Kind, Entity Entity, HcNetEntity Identity);
