using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>Driving about has no rules of its own.</summary>
public sealed class FreeRoamGamemodeSystem(World world) : BaseGamemodeSystem(world);
