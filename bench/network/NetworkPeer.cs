/*
 * Wraps a session and measures it through two callbacks around its ECS update. The first notes the
 * thread's allocated bytes and the time, the second turns them into the two public figures, which
 * hold until the next step overwrites them. Both have to run on the same thread, since the byte
 * count is per thread.
 */
using System.Diagnostics;
using Zell.Clankers.Simulation;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Bench.Network;

/// <summary>One machine of a networked match, and what each of its steps costs.</summary>
internal sealed class NetworkPeer
{
    private long start;
    private long allocated;

    public NetworkPeer(string name, string archetype)
    {
        Session.Initialise(name);
        Session.RegisterPlayerArchetype(archetype, new HcPlayerArchetype());
        Session.AddPreEcsUpdateCallback(() =>
        {
            allocated = GC.GetAllocatedBytesForCurrentThread();
            // Read last, so that fetching the byte count isn't timed.
            start = Stopwatch.GetTimestamp();
        });
        Session.AddPostEcsUpdateCallback(() =>
        {
            Milliseconds = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            AllocatedBytes = GC.GetAllocatedBytesForCurrentThread() - allocated;
        });
    }

    public HcSession Session { get; } = new(SimulationSystemOrder.All);

    /// <summary>What the latest step took.</summary>
    public double Milliseconds { get; private set; }

    /// <inheritdoc cref="Milliseconds"/>
    public long AllocatedBytes { get; private set; }
}
