using Zell.Engine.Content;
using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>The seconds until a dead vehicle comes back; 0 or less while it is alive.</summary>
public struct RespawnTimerComponent : IComponent
{
    public float RespawnTimer;
}

/// <summary>Says that a kind of vehicle comes back. How soon is up to the game mode.</summary>
public sealed class RespawnTimerConfiguration : DataAsset
{
    public float ToComponentData() => 0;
}

public sealed class RespawnTimerAuthoring : Authoring
{
    public RespawnTimerConfiguration? respawnTimerConfiguration;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context) =>
        entities.Add(entity, new RespawnTimerComponent { RespawnTimer = respawnTimerConfiguration?.ToComponentData() ?? 0 });
}
