using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>Marks a place of the level where vehicles of a team appear.</summary>
public struct VehicleSpawnPointComponent : IComponent;

/// <summary>Marks a place of the level where coins appear.</summary>
public struct CoinSpawnPointComponent : IComponent;

public sealed class VehicleSpawnPointAuthoring : Authoring
{
    public TeamComponent.Team team;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context)
    {
        entities.Add<VehicleSpawnPointComponent>(entity);
        entities.Add(entity, new TeamComponent { Value = team });
    }
}

public sealed class CoinSpawnPointAuthoring : Authoring
{
    public override void Convert(Entity entity, EntityManager entities, IBakeContext context) =>
        entities.Add<CoinSpawnPointComponent>(entity);
}
