using System.Diagnostics;
using Zell.Clankers.Matches;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Bench.Network;

/// <summary>Joins a running match on a thread of his own, in real time and with as many frames a second as he likes.</summary>
internal sealed class Latecomer(int framesPerSecond)
{
    private const double SecondsToPlay = 15;

    private readonly List<uint> leads = [];
    private long arrived;

    /// <summary>When he first had his vehicle; 0 before.</summary>
    public long Arrived => Volatile.Read(ref arrived);

    /// <summary>How far ahead of the server he was, once that had settled.</summary>
    public double Lead => leads.Skip(leads.Count / 2).Average(lead => lead);

    public Thread Join(string level, int port)
    {
        var thread = new Thread(() => Play(level, port));
        thread.Start();
        return thread;
    }

    private void Play(string level, int port)
    {
        using var runtime = new Runtime();
        var session = NetworkWorld.Join(new MatchSetup().Choose(level), port, framesPerSecond).Session;
        var last = Stopwatch.GetTimestamp();
        while (Arrived == 0 || Stopwatch.GetElapsedTime(Arrived).TotalSeconds < SecondsToPlay)
        {
            Thread.Sleep(TimeSpan.FromSeconds(Math.Max(0, (1.0 / framesPerSecond) - Stopwatch.GetElapsedTime(last).TotalSeconds)));
            var now = Stopwatch.GetTimestamp();
            runtime.RunFrame((float)Stopwatch.GetElapsedTime(last, now).TotalSeconds);
            last = now;
            var vehicle = session.GetSessionState<SimulationSessionState>()
                ?.GetVehicleEntityForPlayerId(session.SimulationWorld.System<HcNetClientSystem>().ClientNetworkId);
            if (vehicle is { IsNull: false })
            {
                Interlocked.CompareExchange(ref arrived, now, 0);
                leads.Add(session.EntityManager.Singleton<HcNetClientTime>().requiredPredictionTicksAheadOfServer);
            }
        }

        session.Dispose();
    }
}
