/*
 * Reads the snapshots that a server sent over a connection and hands their records to the client
 * side of each kind, which later puts them on the entities. Initialize has to come first, since
 * the rest works through the kinds and the entity manager that it stores. ReceiveSnapshot takes
 * one message, collects the entities to destroy for its caller and settles whether the tick is
 * acknowledged. The apply and update methods only pass a tick on to each kind.
 */
using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;
using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <inheritdoc/>
/// <param name="kinds">The kinds, in the order that the server knows as well.</param>
public class HcNetEntityDeserializer(IReadOnlyList<HcNetEntityKind> kinds) : IHcNetEntityDeserializer
{
    private const int UsualBodyCount = 256;

    // No match has so many entities. A server that names more wants our memory.
    private const int MaxEntities = 256;

    // No match goes on for two years. Near the end of all numbers a client would never reach the tick that it computes towards.
    private const uint LastTick = int.MaxValue;

    /// <summary>
    /// A record without baselines names its kind by the index in this array, so the order must be
    /// that of the server.
    /// </summary>
    private HcNetClientEntityKind[] clientKinds = [];
    private EntityManager? entities;

    public IReadOnlyList<Type> EntityTypes { get; } = [.. kinds.Select(kind => kind.EntityType)];

    public HcNetPredictedEntitySnapshotCollection<HcNetPredictedPhysicsSnapshot> PredictedPhysicsSnapshots { get; } = new(UsualBodyCount);

    public void Initialize(World world)
    {
        entities = world.Entities;
        // A repeated call uses the entity that is there instead of making a second singleton.
        if (!entities.HasSingleton<HcNetEntitySpawnRequestEntity>())
        {
            entities.Add<HcNetEntitySpawnRequestEntity>(entities.Create());
        }

        var spawnRequestEntity = entities.SingletonEntity<HcNetEntitySpawnRequestEntity>();
        clientKinds = [.. kinds.Select(kind => kind.CreateClientSide(world, spawnRequestEntity))];
    }

    public uint ReceiveSnapshot(
        Entity connectionEntity, Dictionary<int, Entity> netEntMap, List<Entity> netEntsToDestroy, uint previousReceivedTick)
    {
        var message = entities!.Buffer<HcNetInSnapshotBufferElement>(connectionEntity);
        if (message.Count == 0)
        {
            return 0;
        }

        foreach (var kind in clientKinds)
        {
            kind.ClearSpawnRequests();
        }

        var reader = new BitReader(message.Bytes);
        var tick = reader.ReadPackedUInt();
        if (tick > LastTick)
        {
            // No tick received before is below 0, so the comparison below fails and the message is
            // dropped with a return of 0, as if none had come.
            tick = 0;
        }

        // With 100 received before, a message of tick 100 or 99 is not read further, yet its tick
        // is returned.
        if (tick > previousReceivedTick)
        {
            var mask = default(HcNetBitFlags16);
            mask.Deserialize(ref reader);
            var isReadable = ReadDespawnsAndEntities(ref reader, tick, netEntMap, netEntsToDestroy, out var isWhole);
            ref var ack = ref entities.Write<HcNetSnapshotAckComponent>(connectionEntity);
            ack.ServerInputAckMask = mask;
            // The server forgets a despawn once a tick that carried it is acknowledged, so a
            // snapshot read only in part must not be confirmed. One that is readable but not whole
            // still returns its tick.
            if (isReadable && isWhole)
            {
                ack.UpdateClientSnapshotAck(tick);
            }
            else
            {
                ack.InvalidateClientSnapshotAck();
            }

            // The reading loop checks the count before each record, so the last record can bring
            // it to 257 unnoticed there. This check catches that as well.
            if (CountEntities() > MaxEntities && !entities.Has<HcNetRequestDisconnectComponent>(connectionEntity))
            {
                EngineLog.Error($"CLIENT: The server names more than {MaxEntities} things, which no match has. The connection ends.");
                entities.Add(connectionEntity, new HcNetRequestDisconnectComponent { reason = HcNetDisconnectReason.Unknown });
            }

            if (!isReadable)
            {
                tick = 0;
            }
        }

        message.Clear();
        return tick;
    }

    public void ApplySnapshots(uint tick, IReadOnlyDictionary<int, Entity> netEntMap)
    {
        foreach (var kind in clientKinds)
        {
            kind.Apply(tick, netEntMap);
        }
    }

    public void ApplyPredictedSpawnedSnapshots(uint tick)
    {
        foreach (var kind in clientKinds)
        {
            kind.ApplyPredictedSpawned(tick);
        }
    }

    public void UpdateSnapshots(uint tick)
    {
        foreach (var kind in clientKinds)
        {
            kind.Save(tick);
            kind.SavePredictedSpawned(tick);
        }
    }

    public void RemovePredictedSpawnedEntitySnapshot<TEntity>(Entity entity) where TEntity : struct, IComponent =>
        Array.Find(clientKinds, kind => kind.EntityType == typeof(TEntity))?.RemovePredictedSpawned(entity);

    public void UnregisterEntitySnapshot(int netEntId, Entity entity)
    {
        Forget(netEntId);
        PredictedPhysicsSnapshots.RemoveEntity(entity);
    }

    public void UnregisterPredictedSpawnSnapshot(Entity entity)
    {
        // The caller does not say which kind the entity has, so each is asked.
        foreach (var kind in clientKinds)
        {
            kind.RemovePredictedSpawned(entity);
        }

        PredictedPhysicsSnapshots.RemoveEntity(entity);
    }

    private int CountEntities()
    {
        var count = 0;
        foreach (var kind in clientKinds)
        {
            count += kind.Count;
        }

        return count;
    }

    /// <summary>Reads the lists of a snapshot. False when they could not be read to their end.</summary>
    /// <param name="message">What follows the tick and the acknowledged inputs.</param>
    /// <param name="tick">The tick of the snapshot.</param>
    /// <param name="netEntMap">The entities that the client knows.</param>
    /// <param name="netEntsToDestroy">Gets those that are gone.</param>
    /// <param name="isWhole">Whether every record had what it is built on. If one had not, those behind it count as not sent.</param>
    private bool ReadDespawnsAndEntities(
        ref BitReader message, uint tick, Dictionary<int, Entity> netEntMap, List<Entity> netEntsToDestroy, out bool isWhole)
    {
        isWhole = true;
        var despawnCount = message.ReadByte();
        var entityCount = message.ReadByte();

        if (message.FailedReads > 0)
        {
            return false;
        }

        var reader = new AdaptiveReader(message.ReadRest());
        // Ids come as differences from the one before: 5, 3 and -1 mean 5, 8 and 7. The loop also
        // ends with the data, whatever the count claimed.
        for (var netEntId = 0; despawnCount > 0 && !reader.IsPastEnd; despawnCount--)
        {
            netEntId = unchecked(netEntId + reader.Read(Topic.Numbers));
            Forget(netEntId);
            // The server repeats an id until it is acknowledged; taking it out of the map lets its
            // entity reach the list only once.
            if (netEntMap.Remove(netEntId, out var entity))
            {
                netEntsToDestroy.Add(entity);
            }
        }

        var head = default(HcNetRecordHead);
        for (; entityCount > 0 && isWhole && !reader.IsPastEnd; entityCount--)
        {
            head = HcNetRecordHead.Read(ref reader, head);
            // With baselines, the kind is the one that already knows the id. An index beyond the
            // array, such as 3 with three kinds, makes the message unreadable, while an unknown id
            // only makes it not whole.
            var kind = head.Baselines.Count == 0 ? clientKinds.ElementAtOrDefault(reader.Read(Topic.Kinds)) : KindOf(head.NetEntId);
            if ((kind is null && head.Baselines.Count == 0) || CountEntities() > MaxEntities)
            {
                return false;
            }

            // Without a kind the record cannot be read past, so the loop ends here too.
            isWhole = kind?.Read(ref reader, head, tick, netEntMap) ?? false;
        }

        return !reader.IsPastEnd;
    }

    private HcNetClientEntityKind? KindOf(int netEntId)
    {
        foreach (var kind in clientKinds)
        {
            if (kind.Knows(netEntId))
            {
                return kind;
            }
        }

        return null;
    }

    private void Forget(int netEntId) => KindOf(netEntId)?.Remove(netEntId);
}
