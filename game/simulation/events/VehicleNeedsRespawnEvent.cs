using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>A vehicle wants to be put back on a spawn point.</summary>
public readonly record struct VehicleNeedsRespawnEvent(Entity vehicleEntity);

public sealed class VehicleNeedsRespawnEventSystem(World world) : HcNetPredictedEventSystem<VehicleNeedsRespawnEvent>(world);
