using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>The games that can be played.</summary>
public enum GamemodeIdentifier
{
    None = 0,
    FreeRoam = 1,

    /// <summary>Two teams carry coins into their drop zones.</summary>
    VorazAreVude = 2,
}

/// <summary>The phases of a match, in their order.</summary>
public enum GamemodeState
{
    None = 0,
    Waiting = 1,
    Intro = 2,
    Countdown = 3,
    Playing = 4,
    Outro = 5,
    Exit = 6,
}

public enum GamemodeResult
{
    None = 0,
    Win = 1,
    Lose = 2,
    TeamAWin = 3,
    TeamBWin = 4,
    Draw = 5,
}

/// <summary>Where the match stands. One entity of the world carries it.</summary>
public struct GamemodeComponent : IComponent
{
    public GamemodeState state;

    public GamemodeResult result;

    /// <summary>Seconds left in the present state.</summary>
    public float timer;

    /// <summary>What the result of the match means for a player of a team.</summary>
    public static GamemodeResult GetLocalResultForPlayerTeam(GamemodeResult result, TeamComponent.Team playerTeam) => result switch
    {
        GamemodeResult.Win or GamemodeResult.Lose or GamemodeResult.Draw => result,
        GamemodeResult.TeamAWin when playerTeam == TeamComponent.Team.TeamA => GamemodeResult.Win,
        GamemodeResult.TeamBWin when playerTeam == TeamComponent.Team.TeamB => GamemodeResult.Win,
        _ => GamemodeResult.Lose,
    };
}

public sealed class GamemodeComponentAuthoring : Authoring
{
    public GamemodeState state;

    public GamemodeResult result;

    public float timer;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context) =>
        entities.Add(entity, new GamemodeComponent { state = state, result = result, timer = timer });
}
