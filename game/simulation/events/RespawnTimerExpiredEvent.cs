using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>What was dead has waited long enough.</summary>
public readonly record struct RespawnTimerExpiredEvent(Entity emitterEntity);

public sealed class RespawnTimerExpiredEventSystem(World world) : HcNetPredictedEventSystem<RespawnTimerExpiredEvent>(world);
