using Zell.Clankers.Input;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Transport;
using Zell.Halcyon.Session;
using static Zell.Clankers.Simulation.TeamComponent;

namespace Zell.Clankers.Tests.Simulation;

public sealed class PlayerTests : SpawnFixture
{
    private const long UniqueId = 7_000_000_001;

    [Fact]
    public void PlayersAreFoundByTheirNamesAndByWhatTheyOwnUntilTheyLeave()
    {
        Start(vehicleTypes: 1);
        AddPlayer(uniqueId: 5);
        var player = AddPlayer(uniqueId: UniqueId);
        RunFrame();
        RunFrame();

        var players = Session.SimulationWorld.System<PlayerLookupSystem>();
        var expected = new PlayerInfo(Session.GetPlayerEntity(player), 2, UniqueId);
        Assert.True(players.TryGetPlayerInfoFromId(2, out var byId));
        Assert.True(players.TryGetPlayerInfoFromUniqueId(UniqueId, out var byUniqueId));
        Assert.True(players.TryGetPlayerInfoFromOwnedEntity(VehicleOf(player), out var byVehicle));
        Assert.All([byId, byUniqueId, byVehicle], info => Assert.Equal(expected, info));

        Session.DestroyPlayer(player);
        RunFrame();
        Assert.False(players.TryGetPlayerInfoFromId(2, out _));
        Assert.Equal(0, players.GetPlayerIdFromUniqueId(UniqueId));
        Assert.False(players.TryGetPlayerInfoFromUniqueId(UniqueId, out var gone));
        Assert.Equal(default, gone);
        Assert.Equal(1, players.GetPlayerIdFromUniqueId(5));

        // Somebody comes as another goes.
        player = AddPlayer(uniqueId: 6);
        RunFrame();
        Session.DestroyPlayer(player);
        player = AddPlayer(uniqueId: 7);
        RunFrame();
        Assert.Equal((0, Session.GetPlayerId(player)), (players.GetPlayerIdFromUniqueId(6), players.GetPlayerIdFromUniqueId(7)));
    }

    [Fact]
    public void EverybodySeesWhetherAPlayerIsReady()
    {
        Start(vehicleTypes: 0);
        var (ready, silent) = (AddPlayer(), AddPlayer());
        var input = new PlayerInputComponent { input = new PlayerInput { IsReady = true } };
        Entities.Add(Session.GetPlayerEntity(ready), input);
        RunFrame();
        Assert.Equal([(1, true), (2, false)], Seen());

        Entities.Write<PlayerInputComponent>(Session.GetPlayerEntity(ready)).input.IsReady = false;
        Session.DestroyPlayer(silent);
        RunFrame();
        Assert.Equal([(1, false)], Seen());
    }

    [Fact]
    public void AConfigurationTravelsInTwelveBytes()
    {
        var config = new PlayerConfigComponent { startingVehicleId = -3, uniquePlayerId = UniqueId };
        var writer = new BitWriter(new byte[64]);
        config.Serialize(ref writer);
        var bytes = writer.Finish();
        var reader = new BitReader(bytes);
        var received = default(PlayerConfigComponent);
        received.Deserialize(ref reader);

        Assert.Equal(12, bytes.Length);
        Assert.Equal(config, received);
    }

    [Theory]
    [InlineData(GamemodeResult.TeamAWin, Team.TeamA, GamemodeResult.Win)]
    [InlineData(GamemodeResult.TeamAWin, Team.TeamB, GamemodeResult.Lose)]
    [InlineData(GamemodeResult.TeamBWin, Team.TeamB, GamemodeResult.Win)]
    [InlineData(GamemodeResult.TeamBWin, Team.None, GamemodeResult.Lose)]
    [InlineData(GamemodeResult.Draw, Team.TeamA, GamemodeResult.Draw)]
    [InlineData(GamemodeResult.None, Team.TeamA, GamemodeResult.Lose)]
    public void AResultIsSomethingElseForEachTeam(GamemodeResult result, Team team, GamemodeResult expected) =>
        Assert.Equal(expected, GamemodeComponent.GetLocalResultForPlayerTeam(result, team));

    [Theory]
    [InlineData(Team.None, Team.None, true)]
    [InlineData(Team.None, Team.TeamB, true)]
    [InlineData(Team.TeamA, Team.None, true)]
    [InlineData(Team.TeamA, Team.TeamB, true)]
    [InlineData(Team.TeamA, Team.TeamA, false)]
    public void NobodyAimsAtHisOwnTeam(Team owner, Team target, bool aims) => Assert.Equal(
        aims,
        TeamComponentUtils.CanAimTargetTeam(new TeamComponent { Value = owner }, new TeamComponent { Value = target }));

    [Fact]
    public void BotsHaveDifferentNames()
    {
        Assert.Equal(100, FakePlayerNames.Names.Distinct().Count());
        Assert.All(FakePlayerNames.Names, name => Assert.Matches("^[A-Za-z0-9]{3,12}$", name));

        var names = new SingleplayerNameProvider();
        Assert.Equal(100, Enumerable.Range(0, 100).Select(names.GetPlayerName).Distinct().Count());
        names.SetPlayerName(1, "Me");
        Assert.Equal("Me", new PlayerNameProviderState(names).GetPlayerNameFromUniqueId(1));

        // Who takes the name that is offered to him has one of theirs.
        names.SetPlayerName(1, names.GetPlayerName(4));
        Assert.Equal(6, Enumerable.Range(1, 6).Select(names.GetPlayerName).Distinct().Count());
    }

    [Fact]
    public void AFixedStepGoesThroughItsSystemsInTheirPublishedOrder()
    {
        Start(vehicleTypes: 0);
        RunFrame();

        Assert.Equal(
            SimulationSystemOrder.All.Take(15),
            Session.SimulationWorld.System<HcFixedStepGroup>().Members.Select(member => member.GetType()));
    }

    private List<(int PlayerId, bool IsReady)> Seen()
    {
        var seen = new List<(int, bool)>();
        foreach (var player in Entities.Query<ClankersPlayerEntity, ClankersPlayerComponent, HcOwnedByPlayer>())
        {
            seen.Add((player.Read<HcOwnedByPlayer>().playerId, player.Read<ClankersPlayerComponent>().IsReady));
        }

        seen.Sort();
        return seen;
    }
}
