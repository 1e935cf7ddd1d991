using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>
/// On a server: knows all replicated entities, gives them their ids, and at the end of every step has their state recorded and sent.
/// </summary>
[UpdateIn<HcNetPostSimGroup>, UpdateAfter<HcNetRpcSendSystem>, UpdateAlways]
public sealed class HcNetServerEntitySystem : EntitySystem
{
    private readonly Query spawnedEntities;
    private readonly Query despawnedEntities;
    private readonly Dictionary<int, Entity> networkEntityMap = new(128);

    // Ids of entities that are gone wait here until no client takes them for the old entities.
    private readonly List<int> despawnedNetEntIds = [];
    private readonly Queue<int> freeNetEntIds = [];
    private IHcNetEntitySerializer? serializer;
    private int placedCount;
    private int nextNetEntId = 1;

    public HcNetServerEntitySystem(World world) : base(world)
    {
        spawnedEntities = world.Query<HcNetEntity>().Without<HcNetEntityServerStateComponent>();
        despawnedEntities = world.Query<HcNetEntityServerStateComponent>().Without<HcNetEntity>();
    }

    /// <summary>All replicated entities by their ids.</summary>
    public IReadOnlyDictionary<int, Entity> NetworkEntityMap => networkEntityMap;

    /// <summary>Says how the game's entities are sent. Must be called before the system runs.</summary>
    public void InitializeSerializer(IHcNetEntitySerializer serializer, IHcNetDriverConfiguration driverConfiguration)
    {
        this.serializer = serializer;
        serializer.Initialize(World, driverConfiguration);
    }

    protected override void OnStartRunning()
    {
        if (serializer is null)
        {
            throw new InvalidOperationException("No serializer has been set!");
        }

        placedCount = HcNetPlacedEntities.Number(Entities).Length;
        nextNetEntId = placedCount + 1;
    }

    protected override void OnUpdate()
    {
        // What this step has made is the state in which the next tick begins.
        var currentTick = Entities.Singleton<HcTime>().simulationTick + 1;
        NoticeDespawned();
        ReleaseForgottenIds();
        NoticeSpawned();
        serializer!.SerializeEntities(currentTick);
        serializer.SendSnapshots(currentTick);
        World.System<HcNetDriverSystem>().Driver?.Flush();
    }

    private void NoticeDespawned()
    {
        foreach (var entity in despawnedEntities.CopyEntities())
        {
            var id = Entities.Read<HcNetEntityServerStateComponent>(entity).netEntId;
            networkEntityMap.Remove(id);
            serializer!.UnregisterEntitySnapshot(id);
            serializer.PriorityBufferClientMap.RemoveEntityEntry(id, wasInLevel: id <= placedCount);
            if (id > placedCount)
            {
                despawnedNetEntIds.Add(id);
            }

            Entities.Remove<HcNetEntityServerStateComponent>(entity);
        }
    }

    private void ReleaseForgottenIds()
    {
        for (var index = despawnedNetEntIds.Count - 1; index >= 0; index--)
        {
            if (!serializer!.PriorityBufferClientMap.IsKnownToAnyClient(despawnedNetEntIds[index]))
            {
                freeNetEntIds.Enqueue(despawnedNetEntIds[index]);
                despawnedNetEntIds.RemoveAt(index);
            }
        }
    }

    private void NoticeSpawned()
    {
        foreach (var entity in spawnedEntities.CopyEntities())
        {
            ref var identity = ref Entities.Write<HcNetEntity>(entity);
            if (identity.netEntId == 0)
            {
                identity.netEntId = freeNetEntIds.TryDequeue(out var free) ? free : nextNetEntId++;
            }

            var id = identity.netEntId;
            networkEntityMap[id] = entity;
            Entities.Add(entity, new HcNetEntityServerStateComponent { netEntId = id });
        }
    }
}
