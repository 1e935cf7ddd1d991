using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>A coin has reached a drop zone.</summary>
public readonly record struct CollectableDroppedInZoneEvent(Entity collectableEntity, Entity zoneEntity);

public sealed class CollectableDroppedInZoneEventSystem(World world) : HcNetPredictedEventSystem<CollectableDroppedInZoneEvent>(world);
