namespace Zell.Clankers.Tests.Physics;

/// <summary>A client steps the same ticks again and again, and must get the same each time.</summary>
public class DeterminismTests
{
    [Fact]
    public void TheSameStepsFromARestoredStateGiveTheSameBits()
    {
        const int ticksInWindow = 12;
        var playground = new Playground(stacks: 1);
        var world = playground.World;
        for (var window = 0; window < 25; window++)
        {
            playground.Blast();
            var (bodies, velocities, motions) = (world.Bodies.ToArray(), world.Velocities.ToArray(), world.Motions.ToArray());
            Step(ticksInWindow);
            var first = playground.Hash();

            bodies.CopyTo(world.Bodies);
            velocities.CopyTo(world.Velocities);
            motions.CopyTo(world.Motions);
            world.Refresh();
            Step(ticksInWindow);

            Assert.Equal(first, playground.Hash());
        }

        void Step(int ticks)
        {
            for (var tick = 0; tick < ticks; tick++)
            {
                playground.Step();
            }
        }
    }

    [Fact]
    public void AWorldThatTakesOverAStateGoesOnAsTheOldOne()
    {
        var old = new Playground();
        for (var tick = 0; tick < 60; tick++)
        {
            old.Step();
        }

        var fresh = new Playground(seed: 3);
        old.World.Bodies.CopyTo(fresh.World.Bodies);
        old.World.Velocities.CopyTo(fresh.World.Velocities);
        for (var tick = 0; tick < 60; tick++)
        {
            old.Step();
            fresh.Step();
        }

        Assert.Equal(old.Hash(), fresh.Hash());
    }

    [Fact]
    public void OtherProcessesAndOtherProcessorsGetTheSameBits()
    {
        // The plain process, a processor without fused multiplication, and code that was optimised at once.
        (string, string)[][] environments = [[], [("DOTNET_EnableAVX2", "0")], [("DOTNET_TieredCompilation", "0")]];
        var elsewhere = environments.AsParallel().Select(environment => OtherProcess.Run(RunAndHash, environment)).ToArray();

        Assert.All(elsewhere, hash => Assert.Equal(RunAndHash(), hash));
    }

    private static string RunAndHash()
    {
        var playground = new Playground(stacks: 1);
        for (var tick = 0; tick < 150; tick++)
        {
            if (tick % 20 == 0)
            {
                playground.Blast();
            }

            playground.Step();
        }

        return playground.Hash();
    }
}
