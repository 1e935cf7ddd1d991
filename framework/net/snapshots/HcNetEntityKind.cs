using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>A kind of replicated entity, as server and client have it in common.</summary>
public abstract class HcNetEntityKind
{
    /// <summary>The component that marks the kind.</summary>
    public abstract Type EntityType { get; }

    internal abstract HcNetServerEntityKind CreateServerSide(World world);

    internal abstract HcNetClientEntityKind CreateClientSide(World world, Entity spawnRequestEntity);
}

/// <summary>Says which components of a kind travel, and how they become a record and a record becomes them.</summary>
/// <typeparam name="TEntity">The component that marks the kind.</typeparam>
/// <typeparam name="TSnapshot">The record of the kind.</typeparam>
/// <typeparam name="TSpawnRequest">What asks a client for an entity of the kind. No other kind may use the type.</typeparam>
/// <param name="capacity">How many entities there usually are at most. There is room for more.</param>
public abstract class HcNetEntityKind<TEntity, TSnapshot, TSpawnRequest>(int capacity) : HcNetEntityKind
    where TEntity : struct, IComponent
    where TSnapshot : unmanaged, IHcNetEntitySnapshotData
    where TSpawnRequest : struct, IHcNetEntitySpawnRequest<TSnapshot>
{
    public override Type EntityType => typeof(TEntity);

    internal int Capacity => capacity;

    /// <summary>Asks for the components that <see cref="Save"/> reads and <see cref="Apply"/> writes.</summary>
    protected internal abstract Query WithReplicated(Query query);

    /// <summary>Fills a record with the state of an entity. It has its tick already.</summary>
    protected internal abstract void Save(Row entity, ref TSnapshot snapshot, HcNetReferenceResolver references);

    /// <summary>Gives an entity the state of a record. What does not travel stays as it is.</summary>
    protected internal abstract void Apply(Row entity, in TSnapshot snapshot, HcNetReferenceResolver references);

    internal sealed override HcNetServerEntityKind CreateServerSide(World world) =>
        new HcNetServerEntityKind<TEntity, TSnapshot, TSpawnRequest>(this, world);

    internal sealed override HcNetClientEntityKind CreateClientSide(World world, Entity spawnRequestEntity) =>
        new HcNetClientEntityKind<TEntity, TSnapshot, TSpawnRequest>(this, world, spawnRequestEntity);
}
