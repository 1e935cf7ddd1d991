using Zell.Engine.Entities;
using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <inheritdoc/>
/// <param name="kinds">The kinds, in the order that the server knows as well.</param>
public class HcNetEntityDeserializer(IReadOnlyList<HcNetEntityKind> kinds) : IHcNetEntityDeserializer
{
    private const int UsualBodyCount = 256;

    // No match has so many entities of a kind. A server that names more wants our memory.
    private const int MaxEntitiesOfAKind = 1024;

    // No match goes on for two years. Near the end of all numbers a client would never reach the tick that it computes towards.
    private const uint LastTick = int.MaxValue;

    private HcNetClientEntityKind[] clientKinds = [];
    private EntityManager? entities;

    public IReadOnlyList<Type> EntityTypes { get; } = [.. kinds.Select(kind => kind.EntityType)];

    public HcNetPredictedEntitySnapshotCollection<HcNetPredictedPhysicsSnapshot> PredictedPhysicsSnapshots { get; } = new(UsualBodyCount);

    public void Initialize(World world)
    {
        entities = world.Entities;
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
            tick = 0;
        }

        if (tick > previousReceivedTick)
        {
            var mask = default(HcNetBitFlags16);
            mask.Deserialize(ref reader);
            var isWhole = ReadDespawnsAndEntities(ref reader, tick, netEntMap, netEntsToDestroy);
            ref var ack = ref entities.Write<HcNetSnapshotAckComponent>(connectionEntity);
            ack.ServerInputAckMask = mask;
            if (isWhole)
            {
                ack.UpdateClientSnapshotAck(tick);
            }
            else
            {
                ack.InvalidateClientSnapshotAck();
            }

            if (Array.Exists(clientKinds, kind => kind.Count > MaxEntitiesOfAKind))
            {
                entities.Add(connectionEntity, new HcNetRequestDisconnectComponent { reason = HcNetDisconnectReason.LostConnection });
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
        foreach (var kind in clientKinds)
        {
            kind.RemovePredictedSpawned(entity);
        }

        PredictedPhysicsSnapshots.RemoveEntity(entity);
    }

    /// <summary>Reads the lists of a snapshot. False when anything in them can't be understood.</summary>
    private bool ReadDespawnsAndEntities(
        ref BitReader message, uint tick, Dictionary<int, Entity> netEntMap, List<Entity> netEntsToDestroy)
    {
        var despawnCount = message.ReadUInt();
        var entityCount = message.ReadUInt();

        // What is expected takes up next to nothing, so a short message could name millions.
        var most = MaxEntitiesOfAKind * clientKinds.Length;
        if (message.FailedReads > 0 || despawnCount > most || entityCount > most)
        {
            return false;
        }

        var reader = new AdaptiveReader(message.ReadRest());
        for (var netEntId = 0; despawnCount > 0 && !reader.IsPastEnd; despawnCount--)
        {
            netEntId = unchecked(netEntId + reader.Read());
            Forget(netEntId);
            if (netEntMap.Remove(netEntId, out var entity))
            {
                netEntsToDestroy.Add(entity);
            }
        }

        var isWhole = true;
        var head = default(HcNetRecordHead);
        for (; entityCount > 0 && !reader.IsPastEnd; entityCount--)
        {
            head = HcNetRecordHead.Read(ref reader, head);
            if (head.Kind < 0 || head.Kind >= clientKinds.Length || clientKinds[head.Kind].Count > MaxEntitiesOfAKind)
            {
                return false;
            }

            isWhole &= clientKinds[head.Kind].Read(ref reader, head, tick, netEntMap);
        }

        return isWhole && !reader.IsPastEnd;
    }

    private void Forget(int netEntId)
    {
        foreach (var kind in clientKinds)
        {
            if (kind.Remove(netEntId))
            {
                return;
            }
        }
    }
}
