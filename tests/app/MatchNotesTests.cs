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
    /// <summary>Numbers in the session go from player to player, those of the players themselves don't.</summary>
    [Theory]
    [InlineData(0, 5, 0)]
    [InlineData(9, 6, 0)]
    [InlineData(4, 6, 1)]
    public void WhoMadeRoomIsOnNoListAndWhoComesBackGoesOnWhereHeWas(long next, int listed, int wrecks)
    {
        ModelFile.Register(Runtime.Content);
        var setup = new MatchSetup().Choose("coin-haul", drivers: 5);
        var notes = new MatchNotes();
        using var runner = setup.CreateRunner(new MatchPicture(setup.Levels, setup.Vehicles, setup.Pilots, notes));
        runner.Initialize();
        Run(60);
        var session = runner.ClientSession!;
        var rules = session.GetSessionState<SimulationSessionState>()!;
        session.EntityManager.Write<HealthComponent>(rules.GetVehicleEntityForPlayerId(5)) =
            new HealthComponent { MaxHealth = 1, DamageAccumulated = 1, DamageSourcePlayerUniqueId = 4 };
        Run(4);
        session.DestroyPlayer(session.GetPlayerWithId(4)!);
        Run(4);
        if (next > 0)
        {
            var player = session.CreatePlayer(LevelHalcyonRunner.LocalAditionalAIPlayerArchetypeName);
            player.AddPlayerState(session, new PlayerConfigState(new PlayerConfigComponent { uniquePlayerId = next }));
            Assert.Equal(4, session.GetPlayerId(player));
        }

        foreach (var zone in session.EntityManager.Query<CoinDropZoneEntity, ScoreComponent>())
        {
            zone.Write<ScoreComponent>().Value = 3;
        }

        session.EntityManager.Singleton<GamemodeComponent>() = new GamemodeComponent { state = GamemodeState.Playing, timer = 5 };
        Run(4);
        var late = new MatchNotes();
        new MatchNotesState(late, setup.Vehicles) { LocalPlayer = runner.LocalPlayer }.InitState(session);
        Run(4);
        session.EntityManager.Singleton<GamemodeComponent>() =
            new GamemodeComponent { state = GamemodeState.Outro, timer = 5, result = GamemodeResult.Draw };
        Run(4);

        var players = notes.Teams.SelectMany(team => team.Players).ToList();
        Assert.Equal((listed, wrecks), (players.Count, players.Sum(player => player.Wrecks)));
        Assert.All(players, player => Assert.NotEmpty(player.Name));
        Assert.Single(players, player => player.IsSelf);
        Assert.Equal([3, 3], notes.Teams.Select(team => team.Coins));

        // Who joins late knows what the teams have, but not who did it.
        Assert.Equal([3, 3], late.Teams.Select(team => team.Coins));
        Assert.All(late.Teams.SelectMany(team => team.Players), player => Assert.Equal((null, null), (player.Wrecks, player.Coins)));
    }

    private void Run(int frames)
    {
        for (var frame = 0; frame < frames; frame++)
        {
            Runtime.RunFrame(1 / 60f);
        }
    }
}
