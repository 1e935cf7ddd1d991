using Zell.Engine.Entities;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>The names of a player: the entity, the id in this session, and the player's own number.</summary>
public readonly record struct PlayerInfo(Entity playerEntity, int playerId, long uniqueId);

/// <summary>Finds players by any of their names, or by what they own.</summary>
[UpdateIn<HcFixedStepGroup>, UpdateAlways]
public sealed class PlayerLookupSystem(World world) : EntitySystem(world)
{
    private readonly Dictionary<int, PlayerInfo> playerIdToInfoMap = [];
    private readonly Dictionary<long, int> playerUniqueIdToPlayerId = [];
    private readonly Query playersQuery = world.Query<HcSimulationPlayer, PlayerConfigComponent>();
    private int playerCount;

    public bool TryGetPlayerInfoFromId(int playerId, out PlayerInfo info) => playerIdToInfoMap.TryGetValue(playerId, out info);

    /// <summary>The player's id in this session; 0 for somebody who is not here.</summary>
    public int GetPlayerIdFromUniqueId(long uniqueId) => playerUniqueIdToPlayerId.GetValueOrDefault(uniqueId);

    public bool TryGetPlayerInfoFromUniqueId(long uniqueId, out PlayerInfo info) =>
        TryGetPlayerInfoFromId(GetPlayerIdFromUniqueId(uniqueId), out info);

    /// <summary>Finds the player to whom a vehicle or another entity belongs.</summary>
    public bool TryGetPlayerInfoFromOwnedEntity(Entity entity, out PlayerInfo info) =>
        TryGetPlayerInfoFromId(Entities.TryRead<HcOwnedByPlayer>(entity, out var owner) ? owner.playerId : 0, out info);

    protected override void OnUpdate()
    {
        var count = playersQuery.Count;
        if (count == playerCount && !playersQuery.HasChanged<HcSimulationPlayer>(LastVersion)
            && !playersQuery.HasChanged<PlayerConfigComponent>(LastVersion))
        {
            return;
        }

        playerCount = count;
        playerIdToInfoMap.Clear();
        playerUniqueIdToPlayerId.Clear();
        foreach (var player in playersQuery)
        {
            var id = player.Read<HcSimulationPlayer>().id;
            var uniqueId = player.Read<PlayerConfigComponent>().uniquePlayerId;
            playerIdToInfoMap[id] = new PlayerInfo(player.Entity, id, uniqueId);
            playerUniqueIdToPlayerId[uniqueId] = id;
        }
    }
}
