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

    private readonly byte[] message = new byte[Math.Min(maxSnapshotSize, NetDriver.MaxUnreliableSize)];
    private readonly List<HcNetPrioritisedEntity> entities = [];
    private readonly List<int> sentElements = [];

    internal void Send(uint tick)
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
            Prioritise(client, tick, fixedDeltaTime);

            var snapshot = Write(client, ack, tick, localTime, out var despawnCount);
            if (driver.Send(row.Read<HcNetConnectionComponent>().connection, Pipeline.Unreliable, snapshot))
            {
                ack.ServerLastSentSnapshotTick = tick;
                ack.ServerLastSentSnapshotSize = snapshot.Length;
                RecordSend(client, despawnCount, tick);
            }
        }
    }

    private void Prioritise(HcNetEntityPriorityUpdateBuffer client, uint tick, float fixedDeltaTime)
    {
        entities.Clear();
        for (var kind = 0; kind < kinds.Length; kind++)
        {
            kinds[kind].AddTo(entities, kind, client, tick, fixedDeltaTime);
        }

        CollectionsMarshal.AsSpan(entities).Sort(MostUrgentFirst);
    }

    private ReadOnlySpan<byte> Write(
        HcNetEntityPriorityUpdateBuffer client, in HcNetSnapshotAckComponent ack, uint tick, uint localTime, out int despawnCount)
    {
        var writer = new BitWriter(message);
        HcNetMessageHeader.Write(ref writer, HcNetProtocol.Snapshot, ack, localTime);
        writer.WritePackedUInt(tick);
        ack.ServerInputAckMask.Serialize(ref writer);

        var counts = writer;
        writer.WriteUInt(0);
        writer.WriteUInt(0);
        despawnCount = client.Despawns.Write(ref writer);
        WriteEntities(ref writer, client, ack, tick);
        counts.WriteUInt((uint)despawnCount);
        counts.WriteUInt((uint)sentElements.Count);
        return writer.Finish();
    }

    private void WriteEntities(ref BitWriter writer, HcNetEntityPriorityUpdateBuffer client, in HcNetSnapshotAckComponent ack, uint tick)
    {
        sentElements.Clear();
        foreach (ref readonly var entity in CollectionsMarshal.AsSpan(entities))
        {
            // A record that does not fit leaves no trace; a shorter one behind it may still fit.
            var trial = writer;
            trial.WritePackedInt(entity.Entity.netEntId);
            trial.WritePackedInt(entity.Kind + 1);
            kinds[entity.Kind].Write(ref trial, entity.Entity, client[entity.ElementIndex], ack, tick);
            if (trial.FailedWrites == writer.FailedWrites)
            {
                writer = trial;
                sentElements.Add(entity.ElementIndex);
            }
        }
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
