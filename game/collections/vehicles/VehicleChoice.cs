namespace Zell.Clankers.Collections;

/// <summary>A vehicle that a player has chosen for a match.</summary>
/// <param name="Vehicle">Which one it is.</param>
/// <param name="Type">What it is in the match, at the level at which he has it.</param>
public readonly record struct VehicleChoice(VehicleId Vehicle, int Type);
