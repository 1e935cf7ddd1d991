using Zell.Clankers.Collections;
using Zell.Clankers.Matchmaking;
using Zell.Halcyon.Session;
using static Zell.Clankers.Matches.MultiplayerServerSessionState;

namespace Zell.Clankers.Matches;

/// <summary>What a server knows of the match that it is to play.</summary>
public sealed class DedicatedServerConfiguration
{
    public string ServerName { get; set; } = "CK Server";

    public bool RequiresBackfill { get; set; }

    /// <summary>Without anything else said, bots play with whoever comes.</summary>
    public Configuration ServerConfig { get; set; } = new() { BotRules = BotSpawnRules.FillWithBotsOnClientConnect };

    /// <summary>For the match that a matchmaker gives. Bots fill up, and take over from who leaves.</summary>
    public static DedicatedServerConfiguration Of(ServerFile file, VehicleManager vehicles) => new()
    {
        ServerConfig = new Configuration
        {
            BotRules = BotSpawnRules.FillWithBotsOnClientConnect | BotSpawnRules.ReplaceDisconnectedPlayers,
            PlayerAuthentications =
            [
                .. file.Players.Select(player => new AuthenticatedPlayerData
                {
                    Name = player.Name,
                    Token = Hash128Utility.GuidToHash128(player.Token),
                    CoreUserId = player.CoreUserId,
                    FunnelId = player.FunnelId,
                    VehicleTypes = [.. player.Vehicles.Select(owned => TypeOf(owned.Key, owned.Value, vehicles)).Where(type => type >= 0)],
                }),
            ],
        },
    };

    /// <summary>The file counts levels from 1.</summary>
    private static int TypeOf(int itemType, int level, VehicleManager vehicles) => vehicles.GetVehicle(itemType) is { } vehicle
        ? vehicles.GetVehicleIndex(vehicle.vehicleName, Math.Clamp(level - 1, 0, VehicleManager.VehicleLevels - 1))
        : -1;
}
