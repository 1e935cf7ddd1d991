using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

/// <summary>Says of what kind an entity is and which template it comes from.</summary>
public abstract class HcEntityAuthoringBase : Authoring
{
    public Hash128 prefabGuid;

    /// <summary>The marker of the kind.</summary>
    public abstract ComponentType ComponentType { get; }
}

/// <inheritdoc cref="HcEntityAuthoringBase"/>
public abstract class HcEntityAuthoring<T> : HcEntityAuthoringBase where T : struct, IComponent, IHcEntityPrefabReference
{
    public override ComponentType ComponentType => Component<T>.Type;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context) =>
        entities.Add(entity, new T { PrefabGuid = prefabGuid });
}

/// <summary>Lets the entity belong to a player, who is set when it is spawned.</summary>
public sealed class HcOwnedByPlayerAuthoring : Authoring
{
    public override void Convert(Entity entity, EntityManager entities, IBakeContext context) => entities.Add<HcOwnedByPlayer>(entity);
}

/// <summary>Lets the rules find the entity's body.</summary>
public sealed class HcRigidbodyIndexAuthoring : Authoring
{
    public override void Convert(Entity entity, EntityManager entities, IBakeContext context) =>
        entities.Add(entity, new HcRigidbodyIndex { index = -1 });
}
