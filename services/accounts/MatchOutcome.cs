namespace Zell.Clankers.Accounts;

/// <summary>How a finished match went for a player.</summary>
public enum MatchOutcome
{
    Lost,
    Draw,
    Won,
}
