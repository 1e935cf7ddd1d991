namespace Zell.Clankers.Bench.Driving;

/// <summary>Driving as a match has it. A client computes up to 13 of these ticks in a frame, on a phone if need be.</summary>
public sealed class DriveScenario : IScenario
{
    private const int TicksInWindow = 13;
    private const int TicksInLap = 300;

    public string Name => "drive";

    public string Summary => "a predicted tick of six vehicles and sixty props on a level of 20,000 triangles";

    public void Run()
    {
        using var world = new DriveWorld();
        world.Save();

        // The longer one first: after it all code has run often enough to be at its fastest.
        var window = Figures.Measure(() =>
        {
            world.Restore();
            for (var count = 0; count < TicksInWindow; count++)
            {
                world.Tick();
            }
        });

        // Left alone for long, the vehicles would drive off the level.
        var ticks = 0;
        var tick = Figures.Measure(() =>
        {
            if (ticks++ % TicksInLap == 0)
            {
                world.Restore();
            }

            world.Tick();
        });
        Figures.Print("predicted tick", tick.Nanoseconds / 1_000_000, "ms");
        Figures.Print("13 ticks", window.Nanoseconds / 1_000_000, "ms");
        Figures.Print("allocated per tick", tick.Bytes, "B");
    }
}
