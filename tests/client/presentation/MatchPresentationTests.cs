using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;
using static Zell.Clankers.Simulation.TeamComponent;

namespace Zell.Clankers.Tests.Presentation;

/// <summary>What a match keeps loaded, and what it knows of teams and scores.</summary>
public sealed class MatchPresentationTests : PresentationFixture
{
    private VehicleSceneObjectExportSystem Vehicles => Session.SimulationWorld.System<VehicleSceneObjectExportSystem>();

    [Fact]
    public void AVehicleTypeMakesRoomWhenNobodyDrivesItAndOtherwiseThereIsMoreRoom()
    {
        VehiclePresentationState[] types = [new(new("carts/red"), []), new(new("carts/blue"), [])];
        var loader = new VehiclePresentationPrefabsLoaderState(types, maxLoadedPrefabs: 1);
        Session.AddSessionState(loader);
        loader.LoadVehicle(0);
        RunFrames();
        Assert.True(Vehicles.HasPrefab(Red));

        var blue = AddVehicle(1);
        RunFrames();
        Assert.False(Vehicles.HasPrefab(Red));
        Assert.True(Vehicles.HasPrefab(Blue));

        AddVehicle(0);
        Session.EntityManager.Destroy(blue);
        AddVehicle(1);
        RunFrames();
        Assert.True(Vehicles.HasPrefab(Red));
        Assert.True(Vehicles.HasPrefab(Blue));

        Session.RemoveSessionState<VehiclePresentationPrefabsLoaderState>();
        Assert.False(Vehicles.HasPrefab(Red) || Vehicles.HasPrefab(Blue));
    }

    [Theory]
    [InlineData(Team.TeamA, Team.TeamA, Side.Own)]
    [InlineData(Team.TeamB, Team.TeamA, Side.Other)]
    [InlineData(Team.TeamA, Team.TeamB, Side.Other)]
    [InlineData(Team.TeamB, Team.TeamB, Side.Own)]
    public void AVehicleWearsTheColourOfItsSideForWhoLooksOn(Team team, Team viewer, Side side) => Assert.Equal(side, Sides.Of(team, viewer));

    [Fact]
    public void TheDisplayFollowsThePlayerWhoHasACamera()
    {
        Write("SceneObject", "observer", """{"name": "Observer", "behaviours": [{"type": "GameObserverBehaviour"}]}""");
        Open();
        var mode = new VorazAreVudePresentationState("coins", default);
        Session.AddSessionState(mode);
        var bot = Session.CreatePlayer();
        var viewer = Session.CreatePlayer();
        viewer.AddObserverState(Session, new GameObserverState(new("observer"), 0));
        AddSeat(Session.GetPlayerId(bot), Team.TeamA);
        AddSeat(Session.GetPlayerId(viewer), Team.TeamB);
        AddSeat(1000, Team.TeamA);
        AddScore(Team.TeamA, 3);
        AddScore(Team.TeamB, 5);
        RunFrame();

        Assert.Same(viewer, mode.GlobalObserver);
        Assert.Equal(Team.TeamB, mode.GlobalObserverTeam);
        Assert.Equal([Team.TeamA, Team.TeamB, Team.None, Team.None], new[] { 1, 2, 1000, -1 }.Select(mode.GetPlayerTeam));
        Assert.Equal((3, 5), (mode.TeamAScore, mode.TeamBScore));

        // He may leave before the curtain is closed.
        Session.DestroyPlayer(viewer);
        RunFrame();
        Assert.Equal((null, Team.None), (mode.GlobalObserver, mode.GlobalObserverTeam));
    }

    private void RunFrames()
    {
        // A type that is missed is loaded in the next frame, and registered in the one after.
        for (var i = 0; i < 3; i++)
        {
            RunFrame();
        }
    }

    private Entity AddVehicle(int type)
    {
        var vehicle = Session.EntityManager.Create();
        Session.EntityManager.Add<VehicleEntity>(vehicle);
        Session.EntityManager.Add(vehicle, new VehicleTypeIdentifier { Value = type });
        return vehicle;
    }

    private void AddSeat(int playerId, Team team)
    {
        var seat = Session.EntityManager.Create();
        Session.EntityManager.Add<ClankersPlayerComponent>(seat);
        Session.EntityManager.Add(seat, new HcOwnedByPlayer { playerId = playerId });
        Session.EntityManager.Add(seat, new TeamComponent { Value = team });
    }

    private void AddScore(Team team, int score)
    {
        var zone = Session.EntityManager.Create();
        Session.EntityManager.Add<CoinDropZoneEntity>(zone);
        Session.EntityManager.Add(zone, new TeamComponent { Value = team });
        Session.EntityManager.Add(zone, new ScoreComponent { Value = score });
    }
}
