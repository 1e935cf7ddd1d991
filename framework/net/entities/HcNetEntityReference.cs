using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>Names a replicated entity from within a component or a snapshot. Only the id travels; each side finds its own entity.</summary>
public record struct HcNetEntityReference
{
    /// <summary>0 when the reference names nothing, or an entity whose id is not known yet.</summary>
    public int netEntId;

    [Unsent]
    public Entity entity;

    public HcNetEntityReference(Entity entity, int netEntId = 0)
    {
        this.netEntId = netEntId;
        this.entity = entity;
    }

    public HcNetEntityReference(Entity entity, HcNetEntity identity) : this(entity, identity.netEntId)
    {
    }

    /// <summary>The entity that has the id here, or the null entity.</summary>
    public static Entity ResolveEntity(int netEntId, IReadOnlyDictionary<int, Entity> netEntMap) => netEntMap.GetValueOrDefault(netEntId);
}
