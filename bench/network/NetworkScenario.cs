/*
 * Runs a networked match to its exit and prints its report, then has LatecomerReport measure
 * players who join late.
 */
using Zell.Clankers.Simulation;

namespace Zell.Clankers.Bench.Network;

/// <summary>What a match costs in traffic and time, and how well the clients foretell it.</summary>
public sealed class NetworkScenario : IScenario
{
    public string Name => "network";

    public string Summary => "a whole match of a server and six clients on a line of 60 ms that loses 5 % of the messages, and players who join late";

    public void Run()
    {
        // Disposed before the late joiners are measured, so that this match doesn't run beside
        // theirs.
        using (var world = new NetworkWorld())
        {
            RunMatch(world);
        }

        LatecomerReport.Print();
    }

    private static void RunMatch(NetworkWorld world)
    {
        var report = new NetworkReport(world);
        while (world.State != GamemodeState.Exit)
        {
            world.Step();
            // Steps outside of Playing are left out, so that they don't dilute the medians and
            // rates.
            if (world.State == GamemodeState.Playing)
            {
                report.Watch();
            }
        }

        report.Print();
    }
}
