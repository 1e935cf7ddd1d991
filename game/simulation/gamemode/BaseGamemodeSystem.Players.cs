using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Who belongs to which team, and which vehicle to which spawn point.</summary>
public abstract partial class BaseGamemodeSystem
{
    private readonly Query gamemodePlayersQuery = world.Query<ClankersPlayerComponent, TeamComponent, HcOwnedByPlayer>();
    private readonly Query configuredPlayersQuery = world.Query<HcSimulationPlayer, PlayerConfigComponent>();
    private readonly Dictionary<long, TeamComponent.Team> teamOfUniqueId = [];
    private readonly Query vehicleSpawnPointsQuery = world.Query<VehicleSpawnPointComponent, TeamComponent, Translation, Rotation>();

    /// <summary>By the number of the team.</summary>
    private readonly TeamSpawnPoints[] spawnPoints = [new(), new(), new()];

    private bool hasSpawnPoints;

    /// <summary>Acts on the players and vehicles that have come or gone in this tick, and on those that come back.</summary>
    protected virtual void HandleNewPlayersAndVehicles()
    {
        if (UsesTeams)
        {
            AssignTeams();
        }

        foreach (var despawned in World.System<VehicleDespawnedEventSystem>().Events)
        {
            foreach (var points in spawnPoints)
            {
                points.Release(despawned.vehicleEntity);
            }
        }

        foreach (var spawned in World.System<VehicleSpawnedEventSystem>().Events)
        {
            var player = FindPlayer(spawned.ownerPlayerId);
            var team = TeamComponentUtils.GetEntityTeamComponent(player, Entities).Value;
            spawnPoints[(int)team].Claim(spawned.vehicleEntity);
            RequestRespawn(spawned.vehicleEntity, team);
        }

        foreach (var waiting in World.System<VehicleNeedsRespawnEventSystem>().Events)
        {
            RequestRespawn(waiting.vehicleEntity, Entities.Read<TeamComponent>(waiting.vehicleEntity).Value);
        }
    }

    private void CollectSpawnPoints()
    {
        hasSpawnPoints = true;
        foreach (var point in vehicleSpawnPointsQuery)
        {
            var team = point.Read<TeamComponent>().Value;
            if (Enum.IsDefined(team))
            {
                spawnPoints[(int)team].Add(new RigidPose(point.Read<Translation>().Value, point.Read<Rotation>().Value));
            }
        }
    }

    /// <summary>
    /// Who comes back joins the team that he had. A new player joins the smaller one, or the first; so does who comes back when others have
    /// got his place and his vehicle.
    /// </summary>
    private void AssignTeams()
    {
        foreach (var spawned in World.System<ClankersPlayerSpawnedEventSystem>().Events)
        {
            var player = FindPlayer(spawned.ownerPlayerId);
            if (player.IsNull || Entities.Read<TeamComponent>(player).Value != TeamComponent.Team.None)
            {
                continue;
            }

            var uniqueId = FindUniqueId(spawned.ownerPlayerId);
            var (inA, inB) = (CountPlayers(TeamComponent.Team.TeamA), CountPlayers(TeamComponent.Team.TeamB));
            if (uniqueId == 0 || !teamOfUniqueId.TryGetValue(uniqueId, out var team) || (inA != inB && !HasOldVehicle(spawned.ownerPlayerId)))
            {
                team = teamOfUniqueId[uniqueId] = inA <= inB ? TeamComponent.Team.TeamA : TeamComponent.Team.TeamB;
            }

            Entities.Write<TeamComponent>(player).Value = team;
        }
    }

    /// <summary>A new one has no team yet.</summary>
    private bool HasOldVehicle(int playerId) =>
        World.System<VehicleSpawnSystem>().TryGetVehicleEntityFromPlayerId(playerId, out var vehicle)
        && TeamComponentUtils.GetEntityTeamComponent(vehicle, Entities).Value != TeamComponent.Team.None;

    private long FindUniqueId(int playerId)
    {
        foreach (var player in configuredPlayersQuery)
        {
            if (player.Read<HcSimulationPlayer>().id == playerId)
            {
                return player.Read<PlayerConfigComponent>().uniquePlayerId;
            }
        }

        return 0;
    }

    private int CountPlayers(TeamComponent.Team team)
    {
        var count = 0;
        foreach (var player in gamemodePlayersQuery)
        {
            count += player.Read<TeamComponent>().Value == team ? 1 : 0;
        }

        return count;
    }

    private Entity FindPlayer(int playerId)
    {
        foreach (var player in gamemodePlayersQuery)
        {
            if (player.Read<HcOwnedByPlayer>().playerId == playerId)
            {
                return player.Entity;
            }
        }

        return Entity.Null;
    }

    private void RequestRespawn(Entity vehicle, TeamComponent.Team team)
    {
        var place = spawnPoints[(int)team].PlaceOf(vehicle);
        World.System<VehicleRespawnSystem>().GetRespawnRequester()
            .Request(new VehicleRespawnRequest(vehicle, place.Position, place.Rotation, team));
    }
}
