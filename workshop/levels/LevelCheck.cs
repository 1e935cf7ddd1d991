using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Workshop;

/// <summary>What a match needs of a level, and how much of everything it can bear.</summary>
internal static class LevelCheck
{
    private const int SpawnPointsWithoutTeams = 6;
    private const int SpawnPointsOfTeam = 3;
    private const int MostDropZones = 4;
    private const int MostCoins = 50;
    private const int MostProps = 64;

    /// <summary>What is missing or too much. A level with drop zones is played in teams.</summary>
    public static IEnumerable<string> FindMistakes(EntityManager level)
    {
        var zones = TeamsOf<CoinDropZoneEntity>(level);
        var spawns = TeamsOf<VehicleSpawnPointComponent>(level);
        if (zones.Count == 0 && spawns.Count(team => team == TeamComponent.Team.None) < SpawnPointsWithoutTeams)
        {
            yield return $"A level without drop zones needs {SpawnPointsWithoutTeams} or more spawn points without a team.";
        }

        foreach (var team in (TeamComponent.Team[])[TeamComponent.Team.TeamA, TeamComponent.Team.TeamB])
        {
            if (zones.Count > 0 && (zones.Count(zone => zone == team) != 1 || spawns.Count(spawn => spawn == team) < SpawnPointsOfTeam))
            {
                yield return $"{team} needs one drop zone and {SpawnPointsOfTeam} or more spawn points.";
            }
        }

        if (level.Query<HcNetPreExistingEntity>().IsEmpty)
        {
            yield return "A level needs at least one replicated entity, such as a prop: clients wait for it.";
        }

        foreach (var (count, most, things) in ((int Count, int Most, string Things)[])
        [
            (zones.Count, MostDropZones, "drop zones"),
            (level.Query<CoinSpawnPointComponent>().Count, MostCoins, "coin spawn points"),
            (level.Query<PhysicsPropEntity>().Count, MostProps, "props"),
        ])
        {
            if (count > most)
            {
                yield return $"There are {count} {things}. A match can bear {most}.";
            }
        }
    }

    private static List<TeamComponent.Team> TeamsOf<T>(EntityManager level)
        where T : struct, IComponent
    {
        var teams = new List<TeamComponent.Team>();
        foreach (var row in level.Query<T, TeamComponent>())
        {
            teams.Add(row.Read<TeamComponent>().Value);
        }

        return teams;
    }
}
