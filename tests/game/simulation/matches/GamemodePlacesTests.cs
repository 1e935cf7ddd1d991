using System.Numerics;
using Zell.Clankers.Input;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;
using static Zell.Clankers.Simulation.TeamComponent;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>Who plays for whom, and where vehicles appear and come back.</summary>
public sealed class GamemodePlacesTests : MatchFixture
{
    [Fact]
    public void NewPlayersFillTheSmallerTeam()
    {
        StartCoinMatch();
        var players = new List<IHcPlayer>();
        for (var count = 0; count < 4; count++)
        {
            players.Add(AddPlayer());
            RunFrame();
        }

        Assert.Equal([Team.TeamA, Team.TeamB, Team.TeamA, Team.TeamB], players.Select(TeamOf));

        Session.DestroyPlayer(players[1]);
        RunFrame();
        players[1] = AddPlayer();
        RunFrame();
        Assert.Equal(Team.TeamB, TeamOf(players[1]));
        Assert.All(players, player => Assert.Equal(TeamOf(player), Entities.Read<TeamComponent>(VehicleOf(player)).Value));
    }

    [Fact]
    public void VehiclesStandOnFreeSpawnPointsOfTheirTeam()
    {
        StartCoinMatch();
        AddSpawnPoint((Team)3, -40);
        AddSpawnPoint(Team.TeamB, -50);
        AddSpawnPoint(Team.TeamA, 50);
        AddSpawnPoint(Team.TeamA, 60);
        AddSpawnPoint(Team.None, 70);
        var players = new[] { AddPlayer(), AddPlayer(), AddPlayer(), AddPlayer() };
        RunFrame();

        // There is no point for the fourth.
        Assert.Equal([50, -50, 60, 0], players.Select(player => PositionOf(player).X));
        Assert.Equal(0.82f, PositionOf(players[0]).Y, 2);

        Session.DestroyPlayer(players[0]);
        RunFrame();
        var next = AddPlayer();
        RunFrame();
        Assert.Equal(50, PositionOf(next).X);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void TheDeadComeBackWholeWhereTheyFirstAppeared(bool hasSpawnPoint)
    {
        StartCoinMatch();
        if (hasSpawnPoint)
        {
            AddSpawnPoint(Team.TeamA, 50);
        }

        var player = AddPlayer();
        RunFrame();
        var vehicle = VehicleOf(player);
        SetInput(player, new PlayerInput { IsReady = true, Command = new PlayerCommand(PlayerCommandId.VehicleSuicide, 1) });
        RunFrame();
        SetInput(player, new PlayerInput { IsReady = true });
        Assert.Equal(0, Entities.Read<HealthComponent>(vehicle).Health);
        Assert.Equal(101, Entities.Read<HealthComponent>(vehicle).DamageSourcePlayerUniqueId);

        // Three seconds, of which the first step is over.
        Entities.Write<Translation>(vehicle).Value = new Vector3(-20, 1, 0);
        RunFrames(10);
        Assert.True(Entities.Read<InvisibleComponent>(vehicle).Value);
        RunFrame();
        Assert.Equal(hasSpawnPoint ? 50 : 0, PositionOf(player).X);
        Assert.Equal(Entities.Read<HealthComponent>(vehicle).MaxHealth, Entities.Read<HealthComponent>(vehicle).Health);
        Assert.Equal(Team.TeamA, Entities.Read<TeamComponent>(vehicle).Value);
        Assert.False(Entities.Read<InvisibleComponent>(vehicle).Value || Entities.Read<VehiclePhysicsFreeze>(vehicle).Value);
        Assert.Equal(default, Entities.Read<PhysicsVelocity>(vehicle));
    }

    private void StartCoinMatch()
    {
        Start(new VorazAreVudeSimulationState(0, 0, 100, 0, 1, 0, respawnDuration: 3));
        AddDropZone(Team.TeamA);
        AddDropZone(Team.TeamB);
    }

    private Vector3 PositionOf(IHcPlayer player) => Entities.Read<Translation>(VehicleOf(player)).Value;

    private void RunFrames(int count)
    {
        for (var frame = 0; frame < count; frame++)
        {
            RunFrame();
        }
    }
}
