namespace Zell.Clankers.Matchmaking;

/// <summary>What kind of match is looked for. The number goes to the backend.</summary>
public enum MatchmakingMode
{
    RooftopJoinOpenGame = 1,
    RooftopJoinFourPlayersGame = 2,
    RooftopJoinEightPlayersGame = 3,
    PlaygroundJoinOpenGame = 4,
    PlaygroundJoinFourPlayersGame = 5,
    PlaygroundJoinEightPlayersGame = 6,
    RooftopJoinOpenVorazAreVudeGame = 7,
    RooftopJoinSixPlayerVorazAreVudeGame = 8,
    AutomationGame = 9,
}
