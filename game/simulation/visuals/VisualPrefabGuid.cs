using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Says by which template the entity is seen, where there is a picture.</summary>
public struct VisualPrefabGuid : IComponent
{
    public Hash128 guid;
}

public sealed class EntityToSceneObjectAuthoring : Authoring
{
    /// <summary>The identity that the visual template gives itself.</summary>
    public Hash128 prefabGuid;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context) =>
        entities.Add(entity, new VisualPrefabGuid { guid = prefabGuid });
}
