using static Zell.Clankers.Start.BasicGameStateNotifier;

namespace Zell.Clankers.Road;

/// <summary>After an exception that nobody caught the program ends. A match is played first, though, and its result shown.</summary>
internal sealed class EndAfterCrash
{
    private bool isLastMatch;

    /// <summary>Whether the time has come; asked in each frame after the crash.</summary>
    internal bool IsDue(GameStates state)
    {
        isLastMatch |= state == GameStates.InGame;
        return !isLastMatch || state is not (GameStates.InGame or GameStates.MatchResults);
    }
}
