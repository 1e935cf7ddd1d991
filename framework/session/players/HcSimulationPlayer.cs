using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

/// <summary>Marks the entity of a player. Ids start at 1.</summary>
public struct HcSimulationPlayer : IComponent
{
    public int id;
}

/// <summary>On an entity that belongs to a player: the player's id.</summary>
public struct HcOwnedByPlayer : IComponent
{
    public int playerId;
}

/// <summary>On an entity that belongs to a player: the player's entity.</summary>
public struct OwnedByHalcyonPlayer : IComponent
{
    public Entity playerEntity;
}
