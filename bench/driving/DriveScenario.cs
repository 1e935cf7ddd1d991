/*
 * Builds a DriveWorld, whose constructor brings the vehicles to speed before anything is timed,
 * then measures and disposes of it.
 */
namespace Zell.Clankers.Bench.Driving;

/// <summary>Driving as a match has it.</summary>
public sealed class DriveScenario : IScenario
{
    public string Name => "drive";

    public string Summary => "a predicted tick of six vehicles and sixty props on a level of 20,000 triangles";

    public void Run()
    {
        using var world = new DriveWorld();
        world.Measure();
    }
}
