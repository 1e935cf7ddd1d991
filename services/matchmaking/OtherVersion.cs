namespace Zell.Clankers.Matchmaking;

/// <summary>Servers take in only their own version of the game.</summary>
public static class OtherVersion
{
    /// <summary>What the player reads.</summary>
    public const string Reason = "The server has another version of the game, so you can't play there.";
}
