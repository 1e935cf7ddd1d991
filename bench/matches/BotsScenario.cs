/*
 * Judges bots by ten whole matches and then by a timing run. Run plays seeds 1 to 10 in parallel;
 * Play steps a world to its exit, lets MatchReport count scores, stuns and losses, and itself
 * keeps track of vehicles that stay in one spot. MeasureCost starts after Parallel.For has
 * returned, so the matches don't compete with it for the processor. It compares steps with active
 * bots to steps with resting ones in a single world.
 */
using System.Diagnostics;
using System.Numerics;
using Zell.Clankers.Bots;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using static Zell.Clankers.Simulation.TeamComponent;

namespace Zell.Clankers.Bench.Matches;

/// <summary>How well bots play, and what they cost.</summary>
public sealed class BotsScenario : IScenario
{
    private const int Matches = 10;

    /// <summary>Who hasn't moved that far within a while stands still.</summary>
    private const float Moved = 2;

    /// <summary>
    /// Seconds of standing still that are forgiven before they count as stuck.
    /// </summary>
    private const float Patience = 3;

    private const int MeasuredTicks = 3600;
    private const int TicksInTurn = 30;

    public string Name => "bots";

    public string Summary => "ten matches for coins with six bots: what they bring home, whether they hang, what they cost";

    public void Run()
    {
        var reports = new Report[Matches];
        Parallel.For(0, Matches, match => reports[match] = Play((uint)match + 1));
        Figures.Print("coins delivered", reports.Average(report => report.Coins), "a match");
        Figures.Print("fewest", reports.Min(report => report.Coins), "");
        Figures.Print("stuns by gadgets", reports.Average(report => report.Stuns), "a match");
        Figures.Print("lost vehicles", reports.Average(report => report.Deaths), "a match");
        Figures.Print("stuck", reports.Average(report => report.Stuck) / 6, "s a bot and match");
        Figures.Print("longest", reports.Max(report => report.Longest), "s");
        MeasureCost();
    }

    /// <summary>The bots rest every other second, so that both kinds of frames are of the same match.</summary>
    private static void MeasureCost()
    {
        using var world = new MatchWorld("coin-haul", 1, 0, 1, 2, 3, 4, 5);
        while (world.State != GamemodeState.Playing)
        {
            world.Step();
        }

        var traits = world.Session.SimulationWorld.System<TraitsSystem>();
        var bots = Runtime.Current.Scenes.Loaded.SelectMany(scene => scene.Roots).Select(root => root.Get<Agent>()).OfType<Agent>().ToArray();
        var (playing, resting, bytes) = (new List<double>(), new List<double>(), new List<double>());
        for (var tick = 0; tick < MeasuredTicks; tick++)
        {
            // Ticks 0 to 29 run with bots, 30 to 59 without, and so on. The last turn, 3570 to
            // 3599, is a resting one, so the bots are still off when the window is saved and
            // measured below.
            traits.Enabled = tick / TicksInTurn % 2 == 0;
            Array.ForEach(bots, bot => bot.Enabled = traits.Enabled);
            var (before, start) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
            world.Step();
            (traits.Enabled ? playing : resting).Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
            bytes.Add(GC.GetAllocatedBytesForCurrentThread() - before);
        }

        var window = new PredictionWindow(world.Session);
        window.Save();
        // Medians keep a few slow steps, such as those with a garbage collection, from shifting
        // the difference.
        var cost = Median(playing) - Median(resting);
        Figures.Print("step", Median(playing), "ms");
        Figures.Print("bots", cost, "ms");
        Figures.Print("share", 100 * cost / window.MeasureTick(TicksInTurn).Milliseconds, "% of a predicted tick");
        Figures.Print("allocated per tick", Median(bytes), "B");
    }

    /// <summary>
    /// Takes the upper of the two middle values when the count is even, index 900 of 1800, and
    /// needs at least one value. The list itself keeps its order.
    /// </summary>
    private static double Median(List<double> values) => values.Order().ElementAt(values.Count / 2);

    private static Report Play(uint seed)
    {
        using var world = new MatchWorld("coin-haul", seed, 0, 1, 2, 3, 4, 5);
        var report = new MatchReport(world);
        var still = new Dictionary<Entity, (Vector3 Place, float Seconds)>();
        var vehicles = world.Entities.Query<VehicleEntity, Translation, HealthComponent, StunnableComponent>();
        var (stuck, longest) = (0f, 0f);
        while (world.State != GamemodeState.Exit)
        {
            world.Step();
            report.Watch();
            foreach (var vehicle in vehicles)
            {
                var place = vehicle.Read<Translation>().Value;
                // The remembered place stays put until the vehicle is more than 2 away from it, so
                // one that creeps or circles on the spot still counts as standing. A vehicle seen
                // for the first time starts from where it is.
                var (last, seconds) = still.GetValueOrDefault(vehicle.Entity, (place, 0));
                var isFree = world.State == GamemodeState.Playing && vehicle.Read<HealthComponent>().Health > 0
                    && !vehicle.Read<StunnableComponent>().IsStunned;
                if (!isFree || Vector3.Distance(place, last) > Moved)
                {
                    still[vehicle.Entity] = (place, 0);
                    continue;
                }

                seconds += 1 / 30f;
                still[vehicle.Entity] = (last, seconds);
                // Five seconds in one spot add about two to stuck, the part beyond Patience, but
                // count as five for longest.
                stuck += seconds > Patience ? 1 / 30f : 0;
                longest = MathF.Max(longest, seconds);
            }
        }

        return new Report(report.ScoreOf(Team.TeamA) + report.ScoreOf(Team.TeamB), report.Stuns, report.Deaths, stuck, longest);
    }

    private sealed record Report(int Coins, int Stuns, int Deaths, float Stuck, float Longest);
}
