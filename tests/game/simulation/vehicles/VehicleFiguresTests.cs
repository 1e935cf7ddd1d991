using Zell.Clankers.Input;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>The game's vehicles as a driver meets them on flat ground. Who changes a vehicle on purpose changes its row here.</summary>
public class VehicleFiguresTests : DrivingFixture
{
    [Theory]
    [InlineData("scout", 0.69f, 26.7f, 32.0f, 134, 2.8f)]
    [InlineData("racer", 0.69f, 21f, 40.6f, 119, 1.9f)]
    [InlineData("buggy", 0.82f, 17.5f, 33.8f, 100, 2.4f)]
    [InlineData("hauler", 1.00f, 12.5f, 25.0f, 80, 1.9f)]
    [InlineData("dozer", 1.25f, 9.3f, 18.6f, 71, 1.5f)]
    public void EachVehicleHasAWayOfItsOwn(
        string name, float restHeight, float speedAfterOneSecond, float speedAfterTwoSeconds, float hardTurnInOneSecond, float jumpHeight)
    {
        var vehicle = AddVehicle(name);
        Assert.Equal(restHeight, PositionOf(vehicle).Y, 0.01f);

        Press(vehicle, PlayerInputActions.Jump);
        Assert.Equal(jumpHeight, HighestIn(1.5f, vehicle) - restHeight, 0.1f);

        Run(2);
        Drive(vehicle, new VehicleControl { Throttle = 1 }, 1);
        Assert.Equal(speedAfterOneSecond, VelocityOf(vehicle).Z, 0.1f);
        Run(1);
        Assert.Equal(speedAfterTwoSeconds, VelocityOf(vehicle).Z, 0.1f);

        Run(5);
        Entities.Write<VehicleControl>(vehicle).Steering = 1;
        Assert.Equal(hardTurnInOneSecond, DegreesTurnedIn(1, vehicle), 1f);
    }

    private float HighestIn(float seconds, Entity vehicle)
    {
        var highest = 0f;
        for (var time = 0f; time < seconds; time += DeltaTime)
        {
            Run(DeltaTime);
            highest = MathF.Max(highest, PositionOf(vehicle).Y);
        }

        return highest;
    }
}
