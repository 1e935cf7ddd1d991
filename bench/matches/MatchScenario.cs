using Zell.Clankers.Simulation;
using static Zell.Clankers.Simulation.TeamComponent;

namespace Zell.Clankers.Bench.Matches;

/// <summary>A whole match for coins. Its hash shows whether two machines come to the same result.</summary>
public sealed class MatchScenario : IScenario
{
    private const uint Seed = 1;
    private const float SecondsLeft = 75;

    private static readonly int[] Vehicles = [0, 1, 2, 3, 4, 5];

    /// <summary>The drivers do nothing new meanwhile.</summary>
    private const int TicksInLap = 60;

    /// <summary>What a match has besides vehicles that drive and bump into each other.</summary>
    private static readonly Type[] Rules =
    [
        typeof(CoinSpawnSystem),
        typeof(ProjectileUpdateSystem),
        typeof(ExplosionSystem),
        typeof(VehicleSuicideSystem),
        typeof(GadgetSystem),
        typeof(StunnedTargetSystem),
        typeof(HealthSystem),
        typeof(RespawnTimerSystem),
        typeof(VehicleRespawnTimerSystem),
        typeof(VehicleDeathSystem),
        typeof(VorazAreVudeGamemodeSystem),
        typeof(VehicleRespawnSystem),
        typeof(ImpulseSystem),
        typeof(CollectablesSystem),
        typeof(CoinDropZoneScoreSystem),
        typeof(VehiclePhysicsFreezeSystem),
    ];

    public string Name => "match";

    public string Summary => "a whole match for coins with six scripted drivers";

    public void Run()
    {
        using var world = new MatchWorld("coin-haul", Seed, Vehicles);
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
        MeasureTicks();
    }

    /// <summary>In the midst of the game, when coins are carried and shots fly.</summary>
    private static void MeasureTicks()
    {
        using var world = new MatchWorld("coin-haul", Seed, Vehicles);
        while (world.State != GamemodeState.Playing || world.Entities.Singleton<GamemodeComponent>().timer > SecondsLeft)
        {
            world.Step();
        }

        var window = new PredictionWindow(world.Session);
        window.Save();
        window.Measure(TicksInLap);

        // The same without coins and without the rules of the match.
        foreach (var system in world.Session.SimulationWorld.Systems)
        {
            system.Enabled &= !Rules.Contains(system.GetType());
        }

        world.Entities.Destroy(world.Entities.Query<CoinEntity>());
        world.Step();
        window.Save();
        Figures.Print("of it driving", window.MeasureTick(TicksInLap).Milliseconds, "ms");
    }
}
