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
}
