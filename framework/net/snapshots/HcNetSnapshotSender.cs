using System.Runtime.InteropServices;
using Zell.Engine.Entities;
using Zell.Engine.Transport;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>
/// Writes and sends the snapshot of each client: which entities are gone, and as many of the others as fit, the most urgent first.
/// </summary>
internal sealed class HcNetSnapshotSender(
    World world, HcNetServerEntityKind[] kinds, HcNetEntityPriorityBufferClientMap clients, int maxSnapshotSize)
{
    private static readonly Comparison<HcNetPrioritisedEntity> MostUrgentFirst =
        (left, right) => right.Priority.CompareTo(left.Priority);

    private static readonly Comparison<HcNetPrioritisedEntity> ByNumber =
        (left, right) => left.Entity.netEntId.CompareTo(right.Entity.netEntId);

    private readonly byte[] message = new byte[Math.Min(maxSnapshotSize, NetDriver.MaxUnreliableSize)];
    private readonly List<HcNetPrioritisedEntity> entities = [];
    private readonly List<int> sentElements = [];

    internal void Send(uint tick, IHcNetEntityRelevanceCalculator? relevance)
    {
        var driver = world.System<HcNetDriverSystem>().Driver!;
        var localTime = HcNetUtility.GetTimestampMs();
        var fixedDeltaTime = world.Entities.Singleton<HcTime>().fixedDeltaTime;
        clients.RemoveClosedConnections(world.Entities);
        foreach (var row in world.System<HcNetServerSystem>().AcceptedNetworkConnectionQuery)
        {
            ref var ack = ref row.Write<HcNetSnapshotAckComponent>();
            var client = clients.GetOrCreateBufferForEntity(row.Entity);
            client.Despawns.Confirm(ack.ClientLastReceivedSnapshotTick);
            relevance?.Calculate(row.Read<HcNetIdComponent>().id, client);
            Gather(client, tick, fixedDeltaTime);

            var snapshot = Write(client, ack, tick, localTime, out var despawnCount);
            if (driver.Send(row.Read<HcNetConnectionComponent>().connection, Pipeline.Unreliable, snapshot))
            {
                ack.ServerLastSentSnapshotTick = tick;
                ack.ServerLastSentSnapshotSize = snapshot.Length;
                RecordSend(client, despawnCount, tick);
            }
        }
    }

    private void Gather(HcNetEntityPriorityUpdateBuffer client, uint tick, float fixedDeltaTime)
    {
        entities.Clear();
        for (var kind = 0; kind < kinds.Length; kind++)
        {
            kinds[kind].AddTo(entities, kind, client, tick, fixedDeltaTime);
        }
    }

    private ReadOnlySpan<byte> Write(
        HcNetEntityPriorityUpdateBuffer client, in HcNetSnapshotAckComponent ack, uint tick, uint localTime, out int despawnCount)
    {
        var head = new BitWriter(message);
        HcNetMessageHeader.Write(ref head, HcNetProtocol.Snapshot, ack, localTime);
        head.WritePackedUInt(tick);
        ack.ServerInputAckMask.Serialize(ref head);
        var counts = head;
        head.WriteUInt(0);
        head.WriteUInt(0);

        var lists = new AdaptiveWriter(message.AsSpan(head.Length));
        despawnCount = client.Despawns.Write(ref lists);
        if (!TryWriteAll(ref lists, client, ack, tick))
        {
            WriteMostUrgent(ref lists, client, ack, tick);
        }

        counts.WriteUInt((uint)despawnCount);
        counts.WriteUInt((uint)sentElements.Count);
        return message.AsSpan(0, head.Length + lists.Finish().Length);
    }

    /// <summary>Writes all entities in the order of their numbers, which is the shortest way. False when they don't fit.</summary>
    private bool TryWriteAll(ref AdaptiveWriter writer, HcNetEntityPriorityUpdateBuffer client, in HcNetSnapshotAckComponent ack, uint tick)
    {
        CollectionsMarshal.AsSpan(entities).Sort(ByNumber);
        sentElements.Clear();
        var all = writer;
        var previous = default(HcNetRecordHead);
        foreach (ref readonly var entity in CollectionsMarshal.AsSpan(entities))
        {
            Write(ref all, entity, client, ack, tick, ref previous);
            if (!all.Fits)
            {
                return false;
            }

            sentElements.Add(entity.ElementIndex);
        }

        writer = all;
        return true;
    }

    /// <summary>Writes as many entities as fit, the most urgent first. A record that does not fit leaves no trace.</summary>
    private void WriteMostUrgent(
        ref AdaptiveWriter writer, HcNetEntityPriorityUpdateBuffer client, in HcNetSnapshotAckComponent ack, uint tick)
    {
        CollectionsMarshal.AsSpan(entities).Sort(MostUrgentFirst);
        sentElements.Clear();
        var previous = default(HcNetRecordHead);
        foreach (ref readonly var entity in CollectionsMarshal.AsSpan(entities))
        {
            var trial = writer;
            var head = previous;
            Write(ref trial, entity, client, ack, tick, ref head);
            if (trial.Fits)
            {
                writer = trial;
                previous = head;
                sentElements.Add(entity.ElementIndex);
            }
        }
    }

    private void Write(
        ref AdaptiveWriter writer,
        in HcNetPrioritisedEntity entity,
        HcNetEntityPriorityUpdateBuffer client,
        in HcNetSnapshotAckComponent ack,
        uint tick,
        ref HcNetRecordHead previous)
    {
        var kind = kinds[entity.Kind];
        var baselines = kind.FindBaselines(entity.Entity, client[entity.ElementIndex], ack, tick);
        var head = new HcNetRecordHead(entity.Entity.netEntId, entity.Kind, baselines);
        head.Write(ref writer, previous);
        kind.Write(ref writer, entity.Entity, baselines, tick);
        previous = head;
    }

    private void RecordSend(HcNetEntityPriorityUpdateBuffer client, int despawnCount, uint tick)
    {
        client.Despawns.RecordSend(despawnCount, tick);
        foreach (var element in sentElements)
        {
            client[element].RecordSend(tick);
        }
    }
}
