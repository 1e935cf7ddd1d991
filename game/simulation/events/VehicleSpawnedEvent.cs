using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>A player has a new vehicle, which wants a spawn point.</summary>
public readonly record struct VehicleSpawnedEvent(Entity vehicleEntity, int vehicleTypeId, int ownerPlayerId);

public sealed class VehicleSpawnedEventSystem(World world) : HcNetPredictedEventSystem<VehicleSpawnedEvent>(world);
