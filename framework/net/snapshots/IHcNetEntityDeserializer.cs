using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>
/// What a client does with the entity kinds of its game. <see cref="HcNetEntityDeserializer"/> does it for any kinds.
/// </summary>
public interface IHcNetEntityDeserializer
{
    /// <summary>The components that mark the kinds, in the order of the ids under which the kinds travel.</summary>
    IReadOnlyList<Type> EntityTypes { get; }

    /// <summary>The states of the bodies of predicted entities, tick by tick.</summary>
    HcNetPredictedEntitySnapshotCollection<HcNetPredictedPhysicsSnapshot> PredictedPhysicsSnapshots { get; }

    /// <summary>Called once, before anything else.</summary>
    void Initialize(World world);

    /// <summary>Reads the snapshot that has arrived on a connection, if there is one.</summary>
    /// <param name="connectionEntity">The connection.</param>
    /// <param name="netEntMap">The entities by their ids. Those that are gone are taken out.</param>
    /// <param name="netEntsToDestroy">Gets the entities that are gone.</param>
    /// <param name="previousReceivedTick">The newest tick read so far. A snapshot that is not newer is passed over.</param>
    /// <returns>The tick of the snapshot, or 0 without one.</returns>
    uint ReceiveSnapshot(
        Entity connectionEntity, Dictionary<int, Entity> netEntMap, List<Entity> netEntsToDestroy, uint previousReceivedTick);

    /// <summary>Gives all entities that the server knows their state of a tick.</summary>
    void ApplySnapshots(uint tick, IReadOnlyDictionary<int, Entity> netEntMap);

    /// <summary>Gives all entities that so far only the client has created their state of a tick.</summary>
    void ApplyPredictedSpawnedSnapshots(uint tick);

    /// <summary>Records what the client has computed for a tick.</summary>
    void UpdateSnapshots(uint tick);

    /// <summary>Forgets what a predicted entity was before the server knew it.</summary>
    void RemovePredictedSpawnedEntitySnapshot<TEntity>(Entity entity) where TEntity : struct, IComponent;

    /// <summary>Forgets an entity that is gone and that the server knew.</summary>
    void UnregisterEntitySnapshot(int netEntId, Entity entity);

    /// <summary>Forgets an entity that is gone and that only the client knew.</summary>
    void UnregisterPredictedSpawnSnapshot(Entity entity);
}
