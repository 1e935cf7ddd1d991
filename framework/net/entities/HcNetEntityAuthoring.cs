using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>Makes the entities of a template replicated ones. Each replicated kind has a subclass.</summary>
public abstract class HcNetEntityAuthoring : Authoring
{
    /// <summary>Whether entities of the kind may be part of a level.</summary>
    public abstract bool AllowPrespawn { get; }

    /// <summary>Whether clients compute the entity ahead of the server.</summary>
    public virtual bool IsPredicted => false;

    /// <summary>Whether the entity has a body that takes part in that.</summary>
    public virtual bool UsesPhysics => false;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context)
    {
        entities.Add(entity, HcNetEntity.Unresolved);
        if (IsPredicted)
        {
            entities.Add<HcNetPredictedEntity>(entity);
        }

        if (UsesPhysics)
        {
            entities.Add<HcNetPredictedPhysicsState>(entity);
            entities.Add<HcRigidbodyIndex>(entity);
        }
    }
}
