using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>A player has joined and has a networked entity.</summary>
public readonly record struct ClankersPlayerSpawnedEvent(Entity clankersPlayerEntity, int ownerPlayerId);

public sealed class ClankersPlayerSpawnedEventSystem(World world) : HcNetPredictedEventSystem<ClankersPlayerSpawnedEvent>(world);
