using System.Numerics;
using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>Asks for a vehicle to be put on a spawn point, as good as new.</summary>
public readonly record struct VehicleRespawnRequest(
    Entity vehicleEntity, Vector3 respawnPosition, Quaternion respawnOrientation, TeamComponent.Team respawnTeam);
