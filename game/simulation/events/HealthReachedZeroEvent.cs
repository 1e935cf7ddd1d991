using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>Something has no health left. The source is the player who did it, or 0.</summary>
public readonly record struct HealthReachedZeroEvent(Entity emitterEntity, long damageSourcePlayerUniqueId);

public sealed class HealthReachedZeroEventSystem(World world) : HcNetPredictedEventSystem<HealthReachedZeroEvent>(world);
