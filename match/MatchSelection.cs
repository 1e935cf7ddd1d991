namespace Zell.Clankers.Matches;

/// <summary>What the player wants to play.</summary>
public sealed record MatchSelection
{
    public string Level { get; init; } = "course";

    public string Vehicle { get; init; } = "allrounder";

    /// <summary>What others see over the player's vehicle.</summary>
    public string PlayerName { get; init; } = "Player";

    /// <summary>How many others play along, driven by the program.</summary>
    public int Drivers { get; init; }
}
