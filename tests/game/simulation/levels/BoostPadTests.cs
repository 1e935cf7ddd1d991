using System.Numerics;
using Zell.Clankers.Input;
using Zell.Clankers.Simulation;
using Zell.Engine.Maths;
using Zell.Engine.Physics;
using Rotation = Zell.Engine.Physics.Rotation;

namespace Zell.Clankers.Tests.Simulation;

public sealed class BoostPadTests
{
    /// <summary>Metres before the pad at which a vehicle sets off.</summary>
    private const float RunUp = 6;

    [Theory]
    [InlineData("coin-haul")]
    [InlineData("playground")]
    public void ABoostPadThrowsEveryVehicleForwardAndNobodyThroughAWall(string name)
    {
        using var level = new RoamedLevel(name, seed: 1);
        var pads = new List<(Vector3 Place, Quaternion Rotation)>();
        foreach (var pad in level.Entities.Query<TriggerData, Translation, Rotation>())
        {
            if (pad.Read<TriggerData>().PhysicsModifierToSet != 0)
            {
                pads.Add((pad.Read<Translation>().Value, pad.Read<Rotation>().Value));
            }
        }

        Assert.NotEmpty(pads);
        foreach (var driver in level.Drivers)
        {
            var ownTop = level.Entities.Read<VehicleMechanicsData>(driver.Vehicle).Movement.MaxSpeed;
            foreach (var (place, rotation) in pads)
            {
                Put(level, driver, place + (rotation.Forward() * -RunUp) + new Vector3(0, 1.5f, 0), rotation);
                level.Entities.Write<PhysicsVelocity>(driver.Vehicle).Linear = rotation.Forward() * (ownTop / 2);
                level.Entities.Write<VehicleControl>(driver.Vehicle) = new VehicleControl { Throttle = 1 };
                var top = 0f;
                for (var time = 0f; time < 5; time += RoamingDriver.DeltaTime)
                {
                    level.StepWithoutDrivers();
                    top = MathF.Max(top, level.Entities.Read<PhysicsVelocity>(driver.Vehicle).Linear.Length());
                    Assert.True(driver.Position.Y > -4, $"The {level.NameOf(driver)} got through a wall at {driver.Position:0}.");
                }

                Assert.True(top > 1.15f * ownTop, $"The {level.NameOf(driver)} reached only {top:0} m/s behind the pad at {place:0}.");
            }
        }
    }

    private static void Put(RoamedLevel level, RoamingDriver driver, Vector3 place, Quaternion rotation)
    {
        level.Entities.Write<Translation>(driver.Vehicle).Value = place;
        level.Entities.Write<Rotation>(driver.Vehicle).Value = rotation;
        level.Entities.Write<PhysicsVelocity>(driver.Vehicle) = default;

        // A foot that only touches the throttle: the vehicle stands, and knows which way it will go.
        level.Entities.Write<VehicleControl>(driver.Vehicle) = new VehicleControl { Throttle = 0.05f };
        for (var time = 0f; time < 1; time += RoamingDriver.DeltaTime)
        {
            level.StepWithoutDrivers();
        }
    }
}
