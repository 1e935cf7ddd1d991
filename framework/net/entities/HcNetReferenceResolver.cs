using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>Completes references on their way between components and snapshots.</summary>
public readonly struct HcNetReferenceResolver
{
    private readonly EntityManager? entities;
    private readonly IReadOnlyDictionary<int, Entity>? netEntMap;

    private HcNetReferenceResolver(EntityManager? entities, IReadOnlyDictionary<int, Entity>? netEntMap)
    {
        this.entities = entities;
        this.netEntMap = netEntMap;
    }

    /// <summary>Leaves references as they are: for what a client saves for itself.</summary>
    internal static HcNetReferenceResolver AsStored => default;

    public HcNetEntityReference Resolve(in HcNetEntityReference reference)
    {
        if (netEntMap is not null)
        {
            return new HcNetEntityReference(HcNetEntityReference.ResolveEntity(reference.netEntId, netEntMap), reference.netEntId);
        }

        if (entities is null || reference.netEntId != 0)
        {
            return reference;
        }

        return entities.TryRead<HcNetEntity>(reference.entity, out var identity) ? new(reference.entity, identity) : default;
    }

    /// <summary>Gives references the ids of the entities that they name: for what a server sends.</summary>
    internal static HcNetReferenceResolver ToIds(EntityManager entities) => new(entities, null);

    /// <summary>Gives references the entities that have their ids here: for what a client receives.</summary>
    internal static HcNetReferenceResolver ToEntities(IReadOnlyDictionary<int, Entity> netEntMap) => new(null, netEntMap);
}
