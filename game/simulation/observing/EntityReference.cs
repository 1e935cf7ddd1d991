using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Simulation;

/// <summary>Wants to know which entity a scene object is.</summary>
public interface IEntityReference
{
    void SetReferenceEntity(Entity entity, EntityReferenceTarget target);
}

/// <summary>Marks a scene object that is also an entity of the default world, as those of tools are.</summary>
public sealed class EntityReferenceTarget : Behaviour
{
    private readonly List<IEntityReference> entityReferenceRequesters = [];
    private Entity entity;

    /// <summary>Tells the requester the object's entity, as soon as there is one.</summary>
    public void AddReferenceRequest(IEntityReference requester)
    {
        if (entityReferenceRequesters.Contains(requester))
        {
            return;
        }

        entityReferenceRequesters.Add(requester);
        if (!entity.IsNull)
        {
            requester.SetReferenceEntity(entity, this);
        }
    }

    /// <summary>To be called by whoever makes the object's entity.</summary>
    public void Convert(Entity entity)
    {
        this.entity = entity;
        foreach (var requester in entityReferenceRequesters)
        {
            requester.SetReferenceEntity(entity, this);
        }
    }
}

/// <summary>The base of parts of a scene that do something with the entity of another object, in each frame after the entities.</summary>
public abstract class EntityReference : Behaviour, IEntityReference
{
    public EntityReferenceTarget? entityReferenceTarget;

    /// <summary>Null until the other object's entity exists.</summary>
    public Entity ReferencedEntity { get; private set; }

    public void SetEntityReferenceTarget(EntityReferenceTarget target)
    {
        entityReferenceTarget = target;
        target.AddReferenceRequest(this);
    }

    public virtual void SetReferenceEntity(Entity entity, EntityReferenceTarget target) => UpdateReference(entity);

    /// <summary>Turns to another entity.</summary>
    public void UpdateReference(Entity entity)
    {
        ReferencedEntity = entity;
        OnReferenceUpdated();
    }

    protected abstract void UpdateSystem(EntityManager entityManager, Entity entity);

    protected virtual void OnReferenceUpdated()
    {
    }

    protected override void OnAwake()
    {
        if (entityReferenceTarget is not null)
        {
            SetEntityReferenceTarget(entityReferenceTarget);
        }
    }

    protected override void OnLateUpdate()
    {
        if (Runtime.Current.DefaultWorld.Entities is var entities && entities.Exists(ReferencedEntity))
        {
            UpdateSystem(entities, ReferencedEntity);
        }
    }
}
