using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>The rules and entities of a level.</summary>
public sealed class LevelSimulationState(params IHcSessionState[] childStates) : HcSessionStateGroup(childStates);
