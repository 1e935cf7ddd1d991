using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>Lets a place receive the coins of a team; of everybody if it has none.</summary>
public struct CollectableDropZoneComponent : IComponent
{
    /// <summary>A collector as near as that delivers what it carries.</summary>
    public float collectionDistance;
}

public sealed class CollectableDropZoneAuthoring : Authoring
{
    public float collectionDistance = 2;

    public TeamComponent.Team team;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context)
    {
        entities.Add(entity, new CollectableDropZoneComponent { collectionDistance = collectionDistance });
        entities.Add(entity, new TeamComponent { Value = team });
    }
}
