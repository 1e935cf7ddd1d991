using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>On a client: marks a vehicle that was in the match before the player. It hasn't just come.</summary>
public struct EarlierVehicle : IComponent;
