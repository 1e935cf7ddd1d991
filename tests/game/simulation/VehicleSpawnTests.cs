using System.Numerics;
using Zell.Clankers.Input;
using Zell.Clankers.Simulation;
using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Simulation;

public sealed class VehicleSpawnTests : SpawnFixture
{
    [Fact]
    public void EveryPlayerHasAVehicleForAsLongAsHeStays()
    {
        Start(vehicleTypes: 3);
        var (first, second) = (AddPlayer(startingVehicle: 2), AddPlayer());
        RunFrame();

        var vehicle = VehicleOf(first);
        Assert.Equal(2, Entities.Read<VehicleTypeIdentifier>(vehicle).Value);
        Assert.Equal(GuidOf(2), Entities.Read<VehicleEntity>(vehicle).PrefabGuid);
        Assert.Equal(1, Entities.Read<HcOwnedByPlayer>(vehicle).playerId);
        Assert.Equal([new VehicleSpawnedEvent(vehicle, 2, 1), new VehicleSpawnedEvent(VehicleOf(second), 0, 2)], Spawned);

        Session.DestroyPlayer(first);
        RunFrame();
        Assert.False(Entities.Exists(vehicle));
        Assert.False(Vehicles.TryGetVehicleEntityFromPlayerId(1, out _));
        Assert.Equal([new VehicleDespawnedEvent(vehicle)], Despawned);
        Assert.Equal(1, Entities.Query<VehicleAttachedToPlayerState>().Count);

        var third = AddPlayer();
        RunFrame();
        Assert.Equal(1, Session.GetPlayerId(third));
        Assert.True(Entities.Exists(VehicleOf(third)));
    }

    /// <summary>The generator's seed is part of the game: the first vehicles of every match start at the same places.</summary>
    [Fact]
    public void VehiclesStartAboveTheMiddleOfTheLevel()
    {
        Start(vehicleTypes: 1);
        var player = AddPlayer();
        RunFrame();

        Assert.Equal(new Vector3(8.9461f, 5, -8.7587f), Entities.Read<Translation>(VehicleOf(player)).Value, Near);
    }

    [Fact]
    public void AVehicleThatIsNotHereBecomesTheFirstOneAndIsToldOnce()
    {
        Start(vehicleTypes: 1);
        var player = AddPlayer(startingVehicle: -7);
        RunFrame();
        RunFrame();

        Assert.Equal(0, Entities.Read<VehicleTypeIdentifier>(VehicleOf(player)).Value);
        Assert.Single(Log, entry => entry.Level == LogLevel.Warning);
    }

    [Theory]
    [InlineData(1, true)]
    [InlineData(0, false)]
    [InlineData(9, false)]
    public void APlayerMayChangeToAnotherVehicleWhereHeStands(int wanted, bool changes)
    {
        Start(vehicleTypes: 2);
        var player = AddPlayer();
        RunFrame();
        var old = VehicleOf(player);
        Entities.Write<Translation>(old).Value = new Vector3(70, 80, 90);
        Entities.Add(Session.GetPlayerEntity(player), new PlayerInputComponent
        {
            input = new PlayerInput { Command = new PlayerCommand(PlayerCommandId.ChangeVehicle, wanted) },
        });

        RunFrame();

        var vehicle = VehicleOf(player);
        Assert.Equal(changes, vehicle != old);
        Assert.Equal(changes ? [new VehicleDespawnedEvent(old)] : [], Despawned);
        Assert.Equal(changes ? [new VehicleSpawnedEvent(vehicle, 1, 1)] : [], Spawned);
        Assert.Equal(70, Entities.Read<Translation>(vehicle).Value.X);
    }

    /// <summary>Or whoever is wrecked would be back at once, and whole.</summary>
    [Fact]
    public void AWishDuringTheWaitDecidesWhatComesBackNotWhen()
    {
        Start(vehicleTypes: 2);
        var player = AddPlayer();
        RunFrame();
        var wreck = VehicleOf(player);
        Entities.Add(wreck, new RespawnTimerComponent { RespawnTimer = 2 * Step });
        var wish = new PlayerInput { Command = new PlayerCommand(PlayerCommandId.ChangeVehicle, 1) };
        Entities.Add(Session.GetPlayerEntity(player), new PlayerInputComponent { input = wish });
        RunFrame();
        Entities.Write<PlayerInputComponent>(Session.GetPlayerEntity(player)).input = default;
        Assert.Equal(wreck, VehicleOf(player));

        Entities.Write<RespawnTimerComponent>(wreck).RespawnTimer = Step;
        RunFrame();

        Assert.Equal(1, Entities.Read<VehicleTypeIdentifier>(VehicleOf(player)).Value);
    }

    [Theory]
    [InlineData(-150f, false)]
    [InlineData(-150.01f, true)]
    public void AVehicleThatFellOutOfTheLevelIsFetchedBack(float height, bool isFetched)
    {
        Start(vehicleTypes: 1);
        var player = AddPlayer();
        RunFrame();
        Entities.Write<Translation>(VehicleOf(player)).Value = new Vector3(500, height, 0);

        RunFrame();

        var place = Entities.Read<Translation>(VehicleOf(player)).Value;
        Assert.Equal(isFetched, place.X < 20);
        Assert.Equal(isFetched, place.Y > 0);
    }

    [Fact]
    public void TypesAreFixedWhenTheFirstVehicleMayAppear()
    {
        Start(vehicleTypes: 1);
        RunFrame(0);

        Assert.Equal(
            "Cannot register vehicle type indices once VehicleSpawnSystem has started running!",
            Assert.Throws<InvalidOperationException>(() => Vehicles.RegisterPrefabGuidForVehicleTypeIndex(5, GuidOf(5))).Message);
    }

    [Fact]
    public void ThereIsOneGamemode()
    {
        Start(vehicleTypes: 0);
        RunFrame();
        var gamemode = Entities.SingletonEntity<GamemodeComponent>();
        RunFrame();

        Assert.Equal(gamemode, Entities.SingletonEntity<GamemodeComponent>());
        Assert.True(Entities.Has<GamemodeEntity>(gamemode));
    }

    private static bool Near(Vector3 expected, Vector3 actual) => Vector3.Distance(expected, actual) < 1e-3f;
}
