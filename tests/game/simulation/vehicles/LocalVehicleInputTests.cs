using Zell.Clankers.Input;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Simulation;

public class LocalVehicleInputTests : DrivingFixture
{
    private readonly Entity player;
    private readonly Entity vehicle;

    public LocalVehicleInputTests()
    {
        player = Entities.Create();
        Entities.Add(player, new HcSimulationPlayer { id = 7 });
        Entities.Add<PlayerConfigComponent>(player);
        Entities.Add(player, new PlayerInputComponent { input = new PlayerInput { Throttle = 0.75f, Gadget = true, IsReady = true } });
        vehicle = AddVehicle("buggy");
        Entities.Add(vehicle, new HcOwnedByPlayer { playerId = 7 });
    }

    private VehicleControl Control => Entities.Read<VehicleControl>(vehicle);

    [Fact]
    public void APlayerDrivesTheVehicleThatHeOwns()
    {
        Run(DeltaTime);
        Assert.Equal(new VehicleControl { Throttle = 0.75f, Gadget = true }, Control);

        // Others' players are at other machines, and what these do comes with the vehicles. They go on driving, but jump and shoot once.
        Entities.Write<PlayerInputComponent>(player).input.Throttle = -1;
        Entities.Write<VehicleControl>(vehicle).Actions = PlayerInputActions.Jump;
        Entities.Add<HcNetClientRemotePlayer>(player);
        Run(DeltaTime);
        Assert.Equal(new VehicleControl { Throttle = 0.75f }, Control);
    }

    [Fact]
    public void NobodyDrivesBeforeTheGameBegins()
    {
        var match = Entities.Create();
        Entities.Add(match, new GamemodeComponent { state = GamemodeState.Countdown });
        Run(DeltaTime);
        Assert.Equal(default, Control);

        Entities.Write<GamemodeComponent>(match).state = GamemodeState.Playing;
        Run(DeltaTime);
        Assert.Equal(0.75f, Control.Throttle);
    }

    [Fact]
    public void TheDeadOnlyBrake()
    {
        Entities.Write<HealthComponent>(vehicle).DamageAccumulated = 100;

        Run(DeltaTime);

        Assert.Equal(new VehicleControl { Brake = true }, Control);
    }
}
