using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;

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

        foreach (var team in zones.Count == 0 ? [] : (TeamComponent.Team[])[TeamComponent.Team.TeamA, TeamComponent.Team.TeamB])
        {
            if (zones.Count(zone => zone == team) is not 1 and var zoneCount)
            {
                yield return $"{team} needs one drop zone, and has {zoneCount}.";
            }

            if (spawns.Count(spawn => spawn == team) is < SpawnPointsOfTeam and var spawnCount)
            {
                yield return $"{team} needs {SpawnPointsOfTeam} or more spawn points, and has {spawnCount}.";
            }
        }

        if (zones.Count > 0 && level.Query<CoinSpawnPointComponent>().IsEmpty)
        {
            yield return "A level with drop zones needs coin spawn points.";
        }

        if (HasOverlappingZones(level))
        {
            yield return "Drop zones must not overlap: nobody would know where his coins go.";
        }

        if (!IsMiddleFree(level))
        {
            yield return "The ground must be flat and free at height 0, 20 to each side along x and 10 along z: vehicles appear there.";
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

    private static bool HasOverlappingZones(EntityManager level)
    {
        var zones = new List<(Vector3 Center, float Radius)>();
        foreach (var row in level.Query<CollectableDropZoneComponent, Translation>())
        {
            var (center, radius) = (row.Read<Translation>().Value, row.Read<CollectableDropZoneComponent>().collectionDistance);
            if (zones.Exists(other => Vector3.Distance(other.Center, center) < other.Radius + radius))
            {
                return true;
            }

            zones.Add((center, radius));
        }

        return false;
    }

    /// <summary>A vehicle's first place is anywhere around the middle, and there it falls from above.</summary>
    private static bool IsMiddleFree(EntityManager level)
    {
        var solids = new List<RigidBody>();
        foreach (var row in level.Query<PhysicsCollider, Translation, Rotation>())
        {
            var pose = new RigidPose(row.Read<Translation>().Value, row.Read<Rotation>().Value);
            solids.Add(new RigidBody { Entity = row.Entity, Pose = pose, Collider = row.Read<PhysicsCollider>().Value });
        }

        var world = new PhysicsWorld();
        world.Build(new StaticLevel(solids.ToArray()));
        for (var x = -20; x <= 20; x += 2)
        {
            for (var z = -10; z <= 10; z += 2)
            {
                var down = new RayInput(new Vector3(x, 10, z), new Vector3(x, -10, z), CollisionFilter.Everything);
                if (!world.RayCast(down, out var hit) || MathF.Abs(hit.Position.Y) > 0.5f)
                {
                    return false;
                }
            }
        }

        return true;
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
