/*
 * Plays the same 240 seeds twice, first with a BeginnerDriver and then with a bot of the hard
 * profile as first driver, and prints averages for both. Print takes a function that makes a
 * driver factory for a match, runs the matches in parallel and has each write its own slot of the
 * results. Play steps one world to Exit and follows the coins that the first driver's vehicle
 * holds.
 */
using Zell.Clankers.Bots;
using Zell.Clankers.Matches;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Entities;
using Zell.Halcyon.Session;
using static Zell.Clankers.Simulation.TeamComponent;

namespace Zell.Clankers.Bench.Matches;

/// <summary>
/// Whether a first match is open to its end, and a good player is rewarded. Somebody plays alone among bots, all in the vehicle that
/// everybody starts with.
/// </summary>
public sealed class BeginnerScenario : IScenario
{
    private const int Matches = 240;

    public string Name => "beginner";

    public string Summary => "hundreds of matches of a beginner and of a good player against bots: how often they win, and by how much";

    public void Run()
    {
        Console.WriteLine("beginner");
        Print(match => _ => new BeginnerDriver(match));
        Console.WriteLine("good player");
        Print(_ => setup => setup.CreateBot(Runtime.Current.Content.Load<AgentProfile>("data/bots/hard").Now()));
    }

    private static void Print(Func<int, Func<MatchSetup, IHcPlayerState>> choosePlayer)
    {
        var results = new Result[Matches];
        Parallel.For(0, Matches, match => results[match] = Play((uint)match + 1, choosePlayer(match)));
        // A draw counts half: 120 wins and 24 draws in 240 matches give 55 %.
        Figures.Print("won", 100 * results.Average(result => result.Win), "%");
        Figures.Print("delivered", results.Average(result => result.Delivered), "");
        Figures.Print("apart at the end", results.Average(result => result.Apart), "");
    }

    private static Result Play(uint seed, Func<MatchSetup, IHcPlayerState> createPlayer)
    {
        using var world = new MatchWorld("coin-haul", seed, createPlayer, 0, 0, 0, 0, 0, 0);
        var coins = world.Entities.Query<CollectableComponent>();
        var carried = new HashSet<Entity>();
        var delivered = 0;
        var vehicle = Entity.Null;
        while (world.State != GamemodeState.Exit)
        {
            world.Step();
            // Asked again after each step, so that the comparison below and the team at the end go
            // by the current vehicle.
            vehicle = world.Session.GetSessionState<SimulationSessionState>()!.GetVehicleEntityForPlayerId(world.FirstDriver);
            foreach (var coin in coins)
            {
                ref readonly var state = ref coin.Read<CollectableComponent>();
                // A coin enters the set while this vehicle holds it. Once that ends, Remove takes
                // it out whatever its state, and it counts if that state is Deposited; a coin that
                // was dropped or changed hands doesn't. Being gone from the set, it isn't counted
                // again in later steps.
                if (state.state == CollectableState.Collected && state.collectorEntity.entity == vehicle)
                {
                    carried.Add(coin.Entity);
                }
                else if (carried.Remove(coin.Entity) && state.state == CollectableState.Deposited)
                {
                    delivered++;
                }
            }
        }

        var report = new MatchReport(world);
        var team = world.Entities.Read<TeamComponent>(vehicle).Value;
        var ahead = report.ScoreOf(team) - report.ScoreOf(team == Team.TeamA ? Team.TeamB : Team.TeamA);
        return new Result(ahead > 0 ? 1 : ahead == 0 ? 0.5f : 0, delivered, Math.Abs(ahead));
    }

    private sealed record Result(float Win, int Delivered, int Apart);
}
