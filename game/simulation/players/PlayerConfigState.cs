using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Keeps a player's configuration on the player's entity.</summary>
public sealed class PlayerConfigState(PlayerConfigComponent config) : IHcPlayerState
{
    private Entity playerEntity;

    public PlayerConfigComponent Config => config;

    public void InitState(IHcSession session, IHcPlayer player)
    {
        playerEntity = session.GetPlayerEntity(player);
        session.EntityManager.Add(playerEntity, config);
    }

    public void DestroyState(IHcSession session, IHcPlayer player) => session.EntityManager.Remove<PlayerConfigComponent>(playerEntity);
}
