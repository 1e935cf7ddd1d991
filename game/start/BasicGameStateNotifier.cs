using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Start;

/// <summary>Knows roughly where the program is, for whoever waits for that.</summary>
public sealed class BasicGameStateNotifier
{
    public enum GameStates
    {
        Initializing = 0,
        Loading = 1,
        IdCard = 2,
        Lobby = 3,
        DevsLobby = 4,
        MatchMakingMenu = 5,
        InGame = 6,
        MultiplayServer = 7,
        Server = 8,
        MatchResults = 9,
    }

    /// <summary>Also raised for a state that it was in already.</summary>
    public event Action<GameStates>? GameStateChanged;

    public GameStates CurrentState { get; set; }

    public void ChangeGameState(GameStates newState)
    {
        EngineLog.Info($"BasicGameStateNotifier ChangeGameState to: {newState}");
        CurrentState = newState;
        GameStateChanged?.Invoke(newState);
    }
}
