using Zell.Engine.Entities;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

/// <summary>The spawn points of a team. A vehicle keeps its point for life; the next one gets the point that was free longest.</summary>
internal sealed class TeamSpawnPoints
{
    private readonly List<RigidPose> spawnPoints = [];
    private readonly Dictionary<Entity, int> claimedSpawnPoints = [];
    private readonly Queue<int> freeSpawnPoints = [];

    public void Add(in RigidPose place)
    {
        freeSpawnPoints.Enqueue(spawnPoints.Count);
        spawnPoints.Add(place);
    }

    /// <summary>Gives the vehicle a point, if one is free.</summary>
    public void Claim(Entity vehicle)
    {
        if (freeSpawnPoints.TryDequeue(out var index))
        {
            claimedSpawnPoints[vehicle] = index;
        }
    }

    public void Release(Entity vehicle)
    {
        if (claimedSpawnPoints.Remove(vehicle, out var index))
        {
            freeSpawnPoints.Enqueue(index);
        }
    }

    /// <summary>The vehicle's point; the middle of the level for one that came when none was free.</summary>
    public RigidPose PlaceOf(Entity vehicle) =>
        claimedSpawnPoints.TryGetValue(vehicle, out var index) ? spawnPoints[index] : RigidPose.Identity;
}
