namespace Zell.Clankers.Start;

/// <summary>The places from which parts of the program are given what they need. Each asks its parent for what it doesn't have.</summary>
public enum ContextId
{
    /// <summary>From the start of the program to its end.</summary>
    Bootstrap = 0,

    /// <summary>From the end of the start-up on; a child of <see cref="Bootstrap"/>.</summary>
    Main = 1,
    Meta = 2,
    Collection = 3,
    GamePlay = 4,
    MatchResults = 5,
    VehicleUpgrade = 6,
}
