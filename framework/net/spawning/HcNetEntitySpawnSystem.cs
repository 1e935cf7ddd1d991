using System.Runtime.InteropServices;
using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>
/// Creates and destroys the entities of one replicated kind. Where the world decides, it follows the rules of the game; on a
/// client, what the server tells.
/// </summary>
/// <typeparam name="TEntity">The component that marks the kind.</typeparam>
/// <typeparam name="TSpawnRequest">What asks a client for an entity of the kind.</typeparam>
/// <typeparam name="TSnapshot">The record of the kind.</typeparam>
[UpdateIn<HcNetEntitySpawnGroup>, UpdateAlways]
public abstract partial class HcNetEntitySpawnSystem<TEntity, TSpawnRequest, TSnapshot>(World world) : EntitySystem(world)
    where TEntity : struct, IComponent
    where TSpawnRequest : struct, IHcNetEntitySpawnRequest<TSnapshot>
    where TSnapshot : unmanaged, IHcNetEntitySnapshotData
{
    private readonly HcNetClientSystem? client = world.Find<HcNetClientSystem>();
    private readonly List<PredictedEntityAttachRequest> attachRequests = [];
    private readonly List<int> availableIndices = [];
    private uint previouslyReceivedTick;

    /// <summary>Whether clients create entities of the kind ahead of the server.</summary>
    public abstract bool UsesPrediction { get; }

    /// <summary>Whether this world decides: it is a server's, or it has no network.</summary>
    protected bool IsAuthoritative => client is null;

    protected float FixedDeltaTime { get; private set; }

    /// <summary>Where changes of the world's structure are recorded. They are made at the end of the spawn group.</summary>
    protected HcNetEntitySpawnEcbs Barrier { get; private set; } = null!;

    /// <summary>On a client: the entities of the kind that the server has yet to confirm.</summary>
    protected Query PredictedEntitiesQuery { get; } = world.Entities
        .Query<TEntity, HcNetEntity, HcNetDetectedEntity, HcNetPredictedEntitySpawn>();

    protected override void OnStartRunning() => Barrier = World.System<HcNetEntitySpawnEcbs>();

    protected sealed override void OnUpdate()
    {
        FixedDeltaTime = Entities.Singleton<HcTime>().fixedDeltaTime;
        if (IsAuthoritative)
        {
            OnServerUpdate();
        }
        else if (World.Find<HcNetClientEntitySystem>() is { } entitySystem && entitySystem.LastValidatedTick != previouslyReceivedTick)
        {
            previouslyReceivedTick = entitySystem.LastValidatedTick;
            SpawnRequested(entitySystem);
            OnClientUpdate();
        }
    }

    /// <summary>Spawns and removes entities as the rules want it. Runs in every step, where the world decides.</summary>
    protected virtual void OnServerUpdate()
    {
    }

    /// <summary>
    /// On a client: creates an entity for each request of the registrar and registers it there. Runs once for each state that
    /// the server sends, if it tells of new entities.
    /// </summary>
    protected abstract void OnClientSpawn(in NetEntityClientSpawnRegistrar registrar);

    /// <summary>On a client: finds the requests that stand for entities which prediction has already created.</summary>
    protected virtual void OnClientAttachPredicted(in PredictedEntityAttacher attacher)
    {
    }

    /// <summary>On a client: anything else to do once for each state that the server sends.</summary>
    protected virtual void OnClientUpdate()
    {
    }

    private void SpawnRequested(HcNetClientEntitySystem entitySystem)
    {
        var requests = Entities.Buffer<TSpawnRequest>(Entities.SingletonEntity<HcNetEntitySpawnRequestEntity>());
        if (requests.Count == 0)
        {
            return;
        }

        availableIndices.Clear();
        for (var index = 0; index < requests.Count; index++)
        {
            availableIndices.Add(index);
        }

        if (UsesPrediction && !PredictedEntitiesQuery.IsEmpty)
        {
            attachRequests.Clear();
            OnClientAttachPredicted(new PredictedEntityAttacher(requests.Span, attachRequests));
            foreach (var (entity, index) in attachRequests)
            {
                availableIndices.Remove(index);
                Adopt(entitySystem, entity, requests[index].NetEntId);
            }
        }

        if (availableIndices.Count > 0)
        {
            OnClientSpawn(new NetEntityClientSpawnRegistrar(requests.Span, CollectionsMarshal.AsSpan(availableIndices)));
        }
    }

    /// <summary>Makes a predicted entity the one that the server means by the id.</summary>
    private void Adopt(HcNetClientEntitySystem entitySystem, Entity entity, int netEntId)
    {
        Barrier.Commands.Add(entity, new HcNetEntity(netEntId));
        Barrier.Commands.Add(entity, new HcNetDetectedEntity { netEntId = netEntId });
        Barrier.Commands.Remove<HcNetPredictedEntitySpawn>(entity);
        entitySystem.Register(netEntId, entity);
        entitySystem.Deserializer.RemovePredictedSpawnedEntitySnapshot<TEntity>(entity);
    }
}
