using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Clankers.Tests.Simulation;

public sealed class LevelTests
{
    private const float Seconds = 60;

    [Theory]
    [InlineData("course")]
    [InlineData("coin-haul")]
    [InlineData("playground")]
    public void WhoeverDrivesAboutStaysOnTheRoofAndIsNeverCaught(string name)
    {
        using var level = new RoamedLevel(name, seed: 1);
        for (var time = 0f; time < Seconds; time += RoamingDriver.DeltaTime)
        {
            level.Step();
            foreach (var driver in level.Drivers)
            {
                var trouble = driver.Position.Y < -4 ? "has fallen off"
                    : driver.CaughtTime > 15 ? "is caught"
                    : driver.LyingTime > 6 ? "lies on its side or back"
                    : null;
                Assert.True(trouble is null, $"After {time:0} s the {level.NameOf(driver)} {trouble} at {driver.Position:0}.");
            }
        }

        Assert.True(level.Drivers.Sum(driver => driver.PlacesReached) > 10);
    }

    /// <summary>The walls that one sees are thin: a light vehicle that a heavy one rams goes through them.</summary>
    [Theory]
    [InlineData("course")]
    [InlineData("coin-haul")]
    [InlineData("playground")]
    public void TheBarriersStandOnTheGround(string name)
    {
        using var level = new RoamedLevel(name, seed: 1);
        var barriers = new CollisionFilter(~0u, (uint)PhysicsCategories.Barrier);
        foreach (var point in level.Entities.Query<VehicleSpawnPointComponent, Translation>())
        {
            var ground = point.Read<Translation>().Value;
            for (var angle = 0; angle < 360; angle += 5)
            {
                var way = Vector3.Transform(Vector3.UnitZ * 200, Quaternion.AboutAxis(Vector3.UnitY, angle));
                Assert.True(level.Physics.RayCast(new RayInput(ground, ground + way, barriers), out _), $"From {ground:0} at {angle} degrees.");
            }
        }
    }
}
