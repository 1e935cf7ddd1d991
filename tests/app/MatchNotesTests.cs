using Zell.Clankers.Matches;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Content;
using Zell.Engine.Entities;

namespace Zell.Clankers.Tests.App;

/// <summary>What the screen after a match gets to know of it.</summary>
public sealed class MatchNotesTests : ContentFixture
{
    /// <summary>As on a server that fills up with bots. The next player may get the number of the bot before him.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ABotThatMadeRoomIsOnNoList(bool isReplaced)
    {
        ModelFile.Register(Runtime.Content);
        var setup = new MatchSetup().Choose("coin-haul", drivers: 5);
        var notes = new MatchNotes();
        using var runner = setup.CreateRunner(new MatchPicture(setup.Levels, setup.Vehicles, setup.Pilots, notes));
        runner.Initialize();
        Run(60);
        var session = runner.ClientSession!;
        var entities = session.EntityManager;
        var bot = session.GetPlayerWithId(4)!;
        var vehicle = session.GetSessionState<SimulationSessionState>()!.GetVehicleEntityForPlayerId(4);
        entities.Write<HealthComponent>(session.GetSessionState<SimulationSessionState>()!.GetVehicleEntityForPlayerId(5)) =
            new HealthComponent { MaxHealth = 1, DamageAccumulated = 1, DamageSourcePlayerUniqueId = 4 };
        Run(4);
        session.DestroyPlayer(bot);
        Run(4);
        Assert.False(entities.Exists(vehicle));
        if (isReplaced)
        {
            var next = LevelHalcyonRunner.CreatePlayer(session, LevelHalcyonRunner.LocalAditionalAIPlayerArchetypeName, 0);
            Assert.Equal(4, session.GetPlayerId(next));
        }

        foreach (var zone in entities.Query<CoinDropZoneEntity, ScoreComponent>())
        {
            zone.Write<ScoreComponent>().Value = 3;
        }

        Run(4);
        entities.Singleton<GamemodeComponent>() = new GamemodeComponent { state = GamemodeState.Outro, timer = 5, result = GamemodeResult.Draw };
        Run(4);

        Assert.Equal(isReplaced ? 6 : 5, notes.Teams.Sum(team => team.Players.Count));
        Assert.Equal([3, 3], notes.Teams.Select(team => team.Coins));
        Assert.DoesNotContain(notes.Teams.SelectMany(team => team.Players), player => player.Wrecks > 0);
    }

    private void Run(int frames)
    {
        for (var frame = 0; frame < frames; frame++)
        {
            Runtime.RunFrame(1 / 60f);
        }
    }
}
