/*
 * Plays whole matches without a display of their own and prints how often each group of seats
 * wins. Run plays one series with the vehicles' own gadgets, for the shares of team A and of each
 * vehicle, and a second with gadgets dealt at random, for the shares of the gadgets. PlayAll
 * spreads a series over threads; Play runs one match in a world of its own and adds a Seat per
 * driver to the shared bag. The match number seeds the random choices, so both series start from
 * the same line-ups.
 */
using System.Collections.Concurrent;
using Zell.Clankers.Matches;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Halcyon.Session;
using static Zell.Clankers.Simulation.TeamComponent;

namespace Zell.Clankers.Bench.Matches;

/// <summary>Who changes the figures of a vehicle or of a gadget sees here whether it wins too often now.</summary>
public sealed class BalanceScenario : IScenario
{
    private const int Matches = 300;

    private static readonly string[] Gadgets = ["beam", "bubble", "pellets", "pulse", "rocket", "turret"];

    public string Name => "balance";

    public string Summary => "hundreds of matches: how often each team, vehicle and gadget wins; takes some minutes";

    public void Run()
    {
        var seats = PlayAll(mixGadgets: false);
        Print("team A", seats.Where(seat => seat.Team == Team.TeamA));
        foreach (var vehicle in seats.GroupBy(seat => seat.Vehicle).OrderBy(vehicle => vehicle.Key))
        {
            Print(vehicle.Key, vehicle);
        }

        // Only this series may be grouped by gadget. In the first one a seat names a gadget that
        // was drawn but never fitted.
        foreach (var gadget in PlayAll(mixGadgets: true).GroupBy(seat => seat.Gadget).OrderBy(gadget => gadget.Key))
        {
            Print($"{gadget.Key} on any vehicle", gadget);
        }
    }

    /// <summary>With the standard error. Seats of one match win and lose together, so only matches count as tries.</summary>
    private static void Print(string name, IEnumerable<Seat> seats)
    {
        var all = seats.ToList();
        var share = all.Average(seat => seat.Win);
        // Adds up the deviations within a match before squaring, so that seats which win together
        // count as one try. With two matches of two seats, one won and one lost, share is 0.5, the
        // sums are 1 and -1, and the error is √2 / 4, about 0.35.
        var error = Math.Sqrt(all.GroupBy(seat => seat.Match).Sum(match => Math.Pow(match.Sum(seat => seat.Win - share), 2))) / all.Count;
        Console.WriteLine(FormattableString.Invariant($"{name}: {100 * share:0.#} ± {100 * error:0.#} % won"));
    }

    private static ConcurrentBag<Seat> PlayAll(bool mixGadgets)
    {
        var seats = new ConcurrentBag<Seat>();
        // Matches finish in any order and add from several threads, hence the concurrent bag and
        // the sorting by key before printing.
        Parallel.For(0, Matches, match => Play(match, mixGadgets, seats));
        return seats;
    }

    private static void Play(int match, bool mixGadgets, ConcurrentBag<Seat> seats)
    {
        var random = new Random(match);
        // Six consecutive numbers from the match number on, dealt to the seats in random order:
        // match 4 shuffles 4 to 9.
        int[] vehicles = [.. Enumerable.Range(match, 6)];
        random.Shuffle(vehicles);
        // Not the class of the same name in Bench.Entities, but one that plays a real mode.
        using var world = new MatchWorld("coin-haul", (uint)match + 1, vehicles);
        while (world.State != GamemodeState.Playing)
        {
            world.Step();
        }

        // Looked up once play has begun. The same handles are read again after the match, so these
        // entities must last until its end.
        var drivers = world.Entities.Query<VehicleEntity, HcOwnedByPlayer>().ToArray();
        var gadgets = drivers.Select(_ => Gadgets[random.Next(Gadgets.Length)]).ToArray();
        // The condition skips the whole loop in the first series. Index by index, gadgets belongs
        // to drivers, which the Zip below relies on.
        for (var index = 0; mixGadgets && index < drivers.Length; index++)
        {
            var gadget = Runtime.Current.Content.Load<GadgetConfiguration>($"data/gadgets/{gadgets[index]}").Now();
            world.Entities.Write<GadgetComponent>(drivers[index]).GadgetData = gadget.ToGadgetData();
        }

        while (world.State != GamemodeState.Exit)
        {
            world.Step();
        }

        var result = world.Entities.Singleton<GamemodeComponent>().result;
        foreach (var (driver, gadget) in drivers.Zip(gadgets))
        {
            var team = world.Entities.Read<TeamComponent>(driver).Value;
            var own = GamemodeComponent.GetLocalResultForPlayerTeam(result, team);
            // A draw counts as half a win, so the shares of two equally strong sides come to 50 %
            // however many draws there are.
            var win = own == GamemodeResult.Win ? 1 : own == GamemodeResult.Draw ? 0.5f : 0;
            var vehicle = world.Setup.Vehicles.GetVehicleOfType(world.Entities.Read<VehicleTypeIdentifier>(driver).Value)!;
            seats.Add(new Seat(match, vehicle.Name, gadget, team, win));
        }
    }

    private sealed record Seat(int Match, string Vehicle, string Gadget, Team Team, float Win);
}
