using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

/// <summary>Marks the entity of a player. Ids start at 1.</summary>
public struct HcSimulationPlayer : IComponent
{
    public int id;

    public static Query GetAllPlayersQuery(EntityManager entityManager) => entityManager.Query<HcSimulationPlayer>();

    /// <summary>The players with an input of type T, whether it is sampled here or received.</summary>
    public static Query GetAllPlayersWithInputQuery<T>(EntityManager entityManager) where T : IComponent =>
        entityManager.Query<HcSimulationPlayer, T>();

    /// <summary>The players of whom a component T tells something more.</summary>
    public static Query GetAllPlayersWithStateQuery<T>(EntityManager entityManager) where T : IComponent =>
        entityManager.Query<HcSimulationPlayer, T>();

    public static Query GetAllPlayersWithoutStateQuery<T>(EntityManager entityManager) where T : IComponent =>
        entityManager.Query<HcSimulationPlayer>().Without<T>();

    /// <summary>Players who are gone, but of whom a cleanup component T still tells.</summary>
    public static Query GetDestroyedPlayersWithStateQuery<T>(EntityManager entityManager) where T : IComponent =>
        entityManager.Query<T>().Without<HcSimulationPlayer>();

    public static void SetOwnedByPlayer(EntityManager entityManager, Entity ownedEntity, Entity playerEntity) =>
        entityManager.Add(ownedEntity, new OwnedByHalcyonPlayer { playerEntity = playerEntity });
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
