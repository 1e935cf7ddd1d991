using Zell.Clankers.Bots;
using Zell.Clankers.Collections;
using Zell.Clankers.Matches;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Session;
using Zell.Engine;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.App;

/// <summary>The game's own content and rules, from joining to the result.</summary>
public sealed class WholeMatchTests() : SessionFixture(SimulationSystemOrder.All)
{
    private const int MostSteps = 1500;

    [Fact]
    public void BotsBringCoinsHomeUntilTheTimeIsUp()
    {
        Session.SetFixedDeltaTime(1 / 30f);
        var setup = new MatchSetup().Choose("coin-haul");
        setup.AddSimulationStatesTo(Session);
        Session.QueueWorldModifier((_, context) =>
        {
            context.GetSystemNoRefCount<CoinSpawnSystem>()!.Seed(1);
            context.GetSystemNoRefCount<VorazAreVudeGamemodeSystem>()!.MatchDurationSecs = 25;
        });
        setup.AddBotsTo(Session).Seed = 1;
        var driver = new HcPlayerArchetype();
        driver.AddPlayerStateFactory(setup.CreateBot);
        Session.RegisterPlayerArchetype("Driver", driver);
        for (var player = 0; player < 6; player++)
        {
            LevelHalcyonRunner.CreatePlayer(Session, "Driver", player % 5 * VehicleManager.VehicleLevels);
        }

        var mode = Session.GetSessionState<GamemodeSimulationState>()!;
        var phases = new List<GamemodeState>();
        mode.GamemodeStateChanged += phases.Add;
        for (var step = 0; step < MostSteps && mode.CurrentGamemodeState != GamemodeState.Exit; step++)
        {
            RunFrame(1 / 30f);
        }

        Assert.Equal(Enum.GetValues<GamemodeState>().Skip(1), phases.SkipWhile(state => state == GamemodeState.None));
        var seen = Runtime.Current.Scenes.FindFirst<Agent>()!.traits;
        Assert.Equal(3, seen.enemiesTraits.Count(enemy => enemy.team != seen.vehicleTrait.team));
        var (a, b) = (ScoreOf(TeamComponent.Team.TeamA), ScoreOf(TeamComponent.Team.TeamB));
        Assert.True(a + b > 0, $"{a} : {b}");
        Assert.Equal(a > b ? GamemodeResult.TeamAWin : a < b ? GamemodeResult.TeamBWin : GamemodeResult.Draw, mode.CurrentGamemodeResult);
    }

    private int ScoreOf(TeamComponent.Team team)
    {
        foreach (var zone in Entities.Query<CoinDropZoneEntity, TeamComponent, ScoreComponent>())
        {
            if (zone.Read<TeamComponent>().Value == team)
            {
                return zone.Read<ScoreComponent>().Value;
            }
        }

        return -1;
    }
}
