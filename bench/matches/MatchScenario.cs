using Zell.Clankers.Simulation;
using static Zell.Clankers.Simulation.TeamComponent;

namespace Zell.Clankers.Bench.Matches;

/// <summary>A whole match for coins. Its hash shows whether two machines come to the same result.</summary>
public sealed class MatchScenario : IScenario
{
    public string Name => "match";

    public string Summary => "a whole match for coins with six scripted drivers";

    public void Run()
    {
        using var world = new MatchWorld("coin-haul", seed: 1);
        var report = new MatchReport(world);
        var state = GamemodeState.None;
        while (state != GamemodeState.Exit)
        {
            world.Step();
            report.Watch();
            if (world.State != state)
            {
                state = world.State;
                Console.WriteLine($"{state}: tick {world.Tick}");
            }
        }

        Console.WriteLine($"coins: {report.ScoreOf(Team.TeamA)} for team A, {report.ScoreOf(Team.TeamB)} for team B");
        Console.WriteLine($"deaths: {report.Deaths}");
        Console.WriteLine($"stuns: {report.Stuns} by gadgets, {report.Knocks} by collisions");
        Console.WriteLine($"result: {world.Entities.Singleton<GamemodeComponent>().result}");
        Console.WriteLine($"state hash: {report.Hash:x16}");
    }
}
