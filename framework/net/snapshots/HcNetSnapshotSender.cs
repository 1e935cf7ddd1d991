/*
 * Builds one snapshot message for each accepted connection and hands it to the driver as an
 * unreliable packet. Send lists the entities once, then goes client by client: it writes the
 * message, sends it, and notes what went out if the driver took it. Writing first tries every
 * entity in the order of their numbers and turns to urgency when that fails. The message buffer
 * and the lists are shared by all clients, so each snapshot must be sent and recorded before the
 * next is written. The kinds must have saved the tick beforehand, since records are read from
 * their histories.
 */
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
    // An entity gains that much urgency for each such time in which it is not sent.
    private const float MinimumUpdateRateSecs = 0.033f;

    /// <summary>The lengths of the lists travel as a byte each. What is left over comes with the next snapshot.</summary>
    internal const int MaxListLength = byte.MaxValue;

    private static readonly Comparison<HcNetSentEntity> ByNumber =
        (left, right) => left.Identity.netEntId.CompareTo(right.Identity.netEntId);

    private static readonly Comparison<(float Priority, int Index)> MostUrgentFirst =
        (left, right) => right.Priority.CompareTo(left.Priority);

    private readonly byte[] message = new byte[Math.Min(maxSnapshotSize, NetDriver.MaxUnreliableSize)];
    private readonly List<HcNetSentEntity> entities = [];
    private readonly List<(float Priority, int Index)> priorities = [];
    /// <summary>
    /// Places in the current client's buffer, one for each record written. RecordSend walks them
    /// once the message is out.
    /// </summary>
    private readonly List<int> sentElements = [];

    internal void Send(uint tick, IHcNetEntityRelevanceCalculator? relevance)
    {
        var driver = world.System<HcNetDriverSystem>().Driver!;
        var localTime = HcNetUtility.GetTimestampMs();
        clients.RemoveClosedConnections(world.Entities);
        Gather();
        foreach (var row in world.System<HcNetServerSystem>().AcceptedNetworkConnectionQuery)
        {
            ref var ack = ref row.Write<HcNetSnapshotAckComponent>();
            var client = clients.GetOrCreateBufferForEntity(row.Entity);
            client.Despawns.Confirm(ack.ClientLastReceivedSnapshotTick);
            relevance?.Calculate(row.Read<HcNetIdComponent>().id, client);

            var snapshot = Write(client, ack, tick, localTime, out var despawnCount);
            // A refused message leaves no record: its entities count as not sent, and the last
            // sent tick stays as it was.
            if (driver.Send(row.Read<HcNetConnectionComponent>().connection, Pipeline.Unreliable, snapshot))
            {
                ack.ServerLastSentSnapshotTick = tick;
                ack.ServerLastSentSnapshotSize = snapshot.Length;
                RecordSend(client, despawnCount, tick);
            }
        }
    }

    /// <summary>Lists all entities in the order of their numbers, which is the shortest to write.</summary>
    private void Gather()
    {
        entities.Clear();
        for (var kind = 0; kind < kinds.Length; kind++)
        {
            kinds[kind].AddTo(entities, kind);
        }

        // Neighbouring numbers with the same baselines cost a single mark: 8 after 7 needs no
        // number at all.
        CollectionsMarshal.AsSpan(entities).Sort(ByNumber);
    }

    private ReadOnlySpan<byte> Write(
        HcNetEntityPriorityUpdateBuffer client, in HcNetSnapshotAckComponent ack, uint tick, uint localTime, out int despawnCount)
    {
        var head = new BitWriter(message);
        HcNetMessageHeader.Write(ref head, HcNetProtocol.Snapshot, ack, localTime);
        head.WritePackedUInt(tick);
        ack.ServerInputAckMask.Serialize(ref head);
        // The copy remembers this position. The two zero bytes hold the place of the counts, which
        // are known once the lists are written.
        var counts = head;
        head.WriteByte(0);
        head.WriteByte(0);

        var lists = new AdaptiveWriter(message.AsSpan(head.Length));
        despawnCount = client.Despawns.Write(ref lists);
        if (!TryWriteAll(ref lists, client, ack, tick))
        {
            WriteMostUrgent(ref lists, client, ack, tick);
        }

        // Both ways of writing keep sentElements within MaxListLength, so its cast loses nothing.
        counts.WriteByte((byte)despawnCount);
        counts.WriteByte((byte)sentElements.Count);
        return message.AsSpan(0, head.Length + lists.Finish().Length);
    }

    /// <summary>Writes all entities. False when they don't fit.</summary>
    private bool TryWriteAll(ref AdaptiveWriter writer, HcNetEntityPriorityUpdateBuffer client, in HcNetSnapshotAckComponent ack, uint tick)
    {
        sentElements.Clear();
        if (entities.Count > MaxListLength)
        {
            return false;
        }

        // A copy, so that the caller's writer still stands behind the despawns if the entities
        // don't fit.
        var all = writer;
        // Differences start from number 0 without baselines: a first entity 5 is written as 0 + 1
        // - 5 = -4.
        var previous = default(HcNetRecordHead);
        foreach (ref readonly var entity in CollectionsMarshal.AsSpan(entities))
        {
            sentElements.Add(Write(ref all, entity, client, ack, tick, ref previous));
            if (!all.Fits)
            {
                return false;
            }
        }

        writer = all;
        return true;
    }

    /// <summary>Writes as many entities as fit, the most urgent first. A record that does not fit leaves no trace.</summary>
    private void WriteMostUrgent(
        ref AdaptiveWriter writer, HcNetEntityPriorityUpdateBuffer client, in HcNetSnapshotAckComponent ack, uint tick)
    {
        Prioritise(client, tick);
        sentElements.Clear();
        var previous = default(HcNetRecordHead);
        foreach (var (_, index) in priorities)
        {
            // Writer and head go back together when a record is dropped, for the reader knows
            // nothing of it. Say 10 is in, 40 is too big and 11 follows: measured from 40, 11
            // would be written as 30 and read as 10 + 1 - 30 = -19. The loop goes on, as a smaller
            // record may still fit.
            var trial = writer;
            var head = previous;
            var element = Write(ref trial, entities[index], client, ack, tick, ref head);
            if (trial.Fits && sentElements.Count < MaxListLength)
            {
                writer = trial;
                previous = head;
                sentElements.Add(element);
            }
        }
    }

    private void Prioritise(HcNetEntityPriorityUpdateBuffer client, uint tick)
    {
        var fixedDeltaTime = world.Entities.Singleton<HcTime>().fixedDeltaTime;
        priorities.Clear();
        for (var index = 0; index < entities.Count; index++)
        {
            var element = client.GetOrCreateElementIndexForEntity(entities[index].Identity.netEntId, entities[index].Entity);
            // The index leads back to entities, so the sort below leaves that list in the order of
            // numbers for the next client.
            priorities.Add((client[element].CalculatePriority(tick, MinimumUpdateRateSecs, fixedDeltaTime), index));
        }

        CollectionsMarshal.AsSpan(priorities).Sort(MostUrgentFirst);
    }

    /// <summary>Writes an entity and returns the place of what the client was sent of it.</summary>
    private int Write(
        ref AdaptiveWriter writer,
        in HcNetSentEntity entity,
        HcNetEntityPriorityUpdateBuffer client,
        in HcNetSnapshotAckComponent ack,
        uint tick,
        ref HcNetRecordHead previous)
    {
        var element = client.GetOrCreateElementIndexForEntity(entity.Identity.netEntId, entity.Entity);
        // These are ages, not ticks: at tick 100, a record sent at 97 that the client has counts
        // as 3.
        var baselines = ack.GetBaselineTicksForEntity(client[element], tick);
        var head = new HcNetRecordHead(entity.Identity.netEntId, baselines);
        head.Write(ref writer, previous);
        // With a baseline the client already has a record of the entity, and so knows its kind.
        if (baselines.Count == 0)
        {
            writer.Write(Topic.Kinds, entity.Kind);
        }

        kinds[entity.Kind].Write(ref writer, entity.Identity, baselines, tick);
        previous = head;
        return element;
    }

    private void RecordSend(HcNetEntityPriorityUpdateBuffer client, int despawnCount, uint tick)
    {
        client.Despawns.RecordSend(despawnCount, tick);
        foreach (var element in sentElements)
        {
            // Lets GetBaselineTicksForEntity build on this record once the client confirms the
            // tick.
            client[element].RecordSend(tick);
        }
    }
}
