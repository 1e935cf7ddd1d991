using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Transport;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>
/// On a client: reads what the server says of the entities, once a frame, and keeps the client's time as far ahead of the
/// server's as its inputs need.
/// </summary>
[UpdateIn<HcNetPreSimGroup>, UpdateAfter<HcNetHeartbeatSystem>, UpdateAlways]
public sealed class HcNetClientEntitySystem(World world) : EntitySystem(world)
{
    private readonly Query predictedSpawns = world.Query<HcNetPredictedEntitySpawn, HcNetEntity>();
    private readonly Dictionary<int, Entity> networkEntityMap = new(128);
    private readonly List<Entity> netEntsToDestroy = [];
    private IHcNetEntityDeserializer? deserializer;
    private HcNetFurthestTick furthestTick;

    /// <summary>All entities that the server has told of, by their ids.</summary>
    public IReadOnlyDictionary<int, Entity> NetworkEntityMap => networkEntityMap;

    /// <summary>The newest tick that the client knows from the server.</summary>
    public uint LastValidatedTick { get; private set; }

    public IHcNetEntityDeserializer Deserializer => deserializer ?? throw new InvalidOperationException("No deserializer has been set!");

    /// <summary>Says how the game's entities are received. Must be called before the system runs.</summary>
    public void InitializeDeserializer(IHcNetEntityDeserializer deserializer)
    {
        this.deserializer = deserializer;
        deserializer.Initialize(World);
    }

    /// <summary>Makes an entity the one that the server means by the id.</summary>
    internal void Register(int netEntId, Entity entity) => networkEntityMap[netEntId] = entity;

    /// <summary>Forgets an entity that is gone, unless the id already means another.</summary>
    internal void Unregister(int netEntId, Entity entity)
    {
        if (networkEntityMap.TryGetValue(netEntId, out var known) && known != entity)
        {
            return;
        }

        networkEntityMap.Remove(netEntId);
        Deserializer.UnregisterEntitySnapshot(netEntId, entity);
    }

    /// <summary>
    /// The system comes into being once the level is loaded. Its entities get their ids, and the client can begin to compute.
    /// </summary>
    protected override void OnStartRunning()
    {
        var placed = HcNetPlacedEntities.Number(Entities);
        for (var index = 0; index < placed.Length; index++)
        {
            Entities.Add(placed[index], new HcNetDetectedEntity { netEntId = index + 1 });
            Register(index + 1, placed[index]);
        }

        World.System<HcNetClientSystem>().ReadyForLocalSimulation = true;
    }

    protected override void OnUpdate()
    {
        var client = World.System<HcNetClientSystem>();
        netEntsToDestroy.Clear();
        furthestTick.Pass(Runtime.Current.Time.RealDeltaTime / Entities.Singleton<HcTime>().fixedDeltaTime);
        DropSnapshotFromTheFuture(client.ClientConnectionEntity);
        var receivedTick = Deserializer.ReceiveSnapshot(
            client.ClientConnectionEntity, networkEntityMap, netEntsToDestroy, LastValidatedTick);
        foreach (var entity in netEntsToDestroy)
        {
            Entities.Destroy(entity);
        }

        AdjustTime(client, receivedTick);
        RemoveUnconfirmedSpawns();
    }

    private void DropSnapshotFromTheFuture(Entity connection)
    {
        if (LastValidatedTick == 0 || !Entities.TryRead<Buffer<HcNetInSnapshotBufferElement>>(connection, out var message) || message.Count == 0)
        {
            return;
        }

        if (!furthestTick.CanBe(new BitReader(message.Bytes).ReadPackedUInt(), LastValidatedTick))
        {
            message.Clear();
        }
    }

    private void AdjustTime(HcNetClientSystem client, uint receivedTick)
    {
        var configuration = World.System<HcNetDriverSystem>().Configuration!;
        var frameDeltaTime = Runtime.Current.Time.DeltaTime;
        ref var time = ref Entities.Singleton<HcTime>();
        ref var clientTime = ref Entities.Singleton<HcNetClientTime>();
        var ack = client.GetClientAckData();
        var isNew = receivedTick > LastValidatedTick;
        if (isNew)
        {
            furthestTick.NoteNewTick();
            client.TicksAhead.ReadInputAck(ack.ServerInputAckMask, receivedTick, LastValidatedTick);
            LastValidatedTick = receivedTick;
        }

        client.TicksAhead.Update(frameDeltaTime, ack.EstimatedRtt / 1000 / time.fixedDeltaTime);
        if (isNew)
        {
            clientTime.GoBackTo(receivedTick, client.TicksAhead.GetRequired(configuration.ClientMinimumTicksAhead));
        }

        time.timeScale = clientTime.GetClientTimeScale(time, frameDeltaTime, configuration.ClientTimeDilationFactor);
    }

    /// <summary>What the client created and the server has said nothing of was a mistake.</summary>
    private void RemoveUnconfirmedSpawns()
    {
        foreach (var entity in predictedSpawns.CopyEntities())
        {
            var age = (long)LastValidatedTick - Entities.Read<HcNetPredictedEntitySpawn>(entity).spawnedTick;
            if (age > HcNetPredictedEntitySpawn.MaxLifeTime)
            {
                Entities.Destroy(entity);
            }
        }
    }
}
