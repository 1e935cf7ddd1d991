using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>A vehicle is gone: its player has left or drives another one.</summary>
public readonly record struct VehicleDespawnedEvent(Entity vehicleEntity);

public sealed class VehicleDespawnedEventSystem(World world) : HcNetPredictedEventSystem<VehicleDespawnedEvent>(world);
