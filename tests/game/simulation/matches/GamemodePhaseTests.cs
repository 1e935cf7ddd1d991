using Zell.Clankers.Input;
using Zell.Clankers.Simulation;
using static Zell.Clankers.Simulation.TeamComponent;

namespace Zell.Clankers.Tests.Simulation;

public sealed class GamemodePhaseTests : MatchFixture
{
    [Fact]
    public void AMatchGoesThroughAllItsPhases()
    {
        Start(CoinMatch(intro: 1, countdown: 0.5f, outro: 0.75f, wait: 0.5f));
        AddDropZone(Team.TeamA);
        AddDropZone(Team.TeamB, score: 1);
        AddPlayer();

        Assert.Equal("Waiting 1, Intro 4, Countdown 2, Playing 8, Outro 3, Exit 2", Phases(steps: 20));
        Assert.Equal(GamemodeResult.TeamBWin, Gamemode.result);
    }

    [Fact]
    public void PhasesWithoutATimeAreLeftOutAndMissingZonesCountNothing()
    {
        Start(CoinMatch(intro: 0, countdown: 0, outro: 0));
        AddPlayer();

        Assert.Equal("Playing 8, Exit 2", Phases(steps: 10));
        Assert.Equal(GamemodeResult.Draw, Gamemode.result);
        Assert.Equal(2, TakeErrors().Count(error => error.Contains("no drop zone")));
    }

    [Fact]
    public void DrivingAboutNeverEnds()
    {
        Start(new FreeRoamSimulationState(introDurationSecs: 0.5f, respawnDuration: 3));
        AddPlayer();

        Assert.Equal("Intro 2, Playing 98", Phases(steps: 100));
    }

    [Fact]
    public void TheMatchWaitsForEnoughPlayersAndItsTimeGoesOnWhereItWas()
    {
        Start(CoinMatch(intro: 1, countdown: 0, outro: 0, players: 2, wait: 1));
        AddDropZone(Team.TeamA);
        AddDropZone(Team.TeamB);
        AddPlayer();
        var second = AddPlayer(isReady: false);
        Phases(steps: 10);
        Assert.Equal((GamemodeState.Waiting, 1), (Gamemode.state, Gamemode.timer));

        SetInput(second, new PlayerInput { IsReady = true });
        Phases(steps: 2);
        SetInput(second, default);
        Phases(steps: 10);
        Assert.Equal((GamemodeState.Waiting, 0.5f), (Gamemode.state, Gamemode.timer));

        SetInput(second, new PlayerInput { IsReady = true });
        Phases(steps: 2);
        Assert.Equal(GamemodeState.Intro, Gamemode.state);
    }

    [Fact]
    public void EverybodyIsRememberedWithHisResult()
    {
        Start(CoinMatch(intro: 0, countdown: 0, outro: 0.5f));
        var results = Session.CreateAndAddSessionState<GamemodeResultsSessionState>();
        AddDropZone(Team.TeamA, score: 2);
        AddDropZone(Team.TeamB, score: 1);
        AddPlayer();
        var second = AddPlayer();
        Phases(steps: 4);
        Assert.Equal(GamemodeResult.None, results.GetResultForPlayer(101));

        Session.DestroyPlayer(second);
        Phases(steps: 10);
        Assert.Equal([Team.TeamA, Team.TeamB, Team.None], [.. from id in (long[])[101, 102, 103] select results.GetTeamForPlayer(id)]);
        Assert.Equal(
            [GamemodeResult.Win, GamemodeResult.Lose, GamemodeResult.None],
            [.. from id in (long[])[101, 102, 103] select results.GetResultForPlayer(id)]);
    }

    private static VorazAreVudeSimulationState CoinMatch(float intro, float countdown, float outro, int players = 1, float wait = 0) =>
        new(intro, countdown, matchDurationSecs: 2, outro, players, wait, respawnDuration: 3);

    /// <summary>Runs the match and tells how many steps each phase has begun.</summary>
    private string Phases(int steps)
    {
        var phases = new List<(GamemodeState State, int Steps)>();
        for (var step = 0; step < steps; step++)
        {
            RunFrame();
            var state = Gamemode.state;
            var count = phases.Count > 0 && phases[^1].State == state ? phases[^1].Steps : 0;
            if (count > 0)
            {
                phases.RemoveAt(phases.Count - 1);
            }

            phases.Add((state, count + 1));
        }

        return string.Join(", ", phases.Select(phase => $"{phase.State} {phase.Steps}"));
    }
}
