using System.Diagnostics;
using Zell.Clankers.Input;
using Zell.Clankers.Matches;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Bench.Network;

/// <summary>How soon somebody drives who joins a running match, and how far ahead few frames a second send him.</summary>
internal static class LatecomerReport
{
    private const string Level = "playground";

    public static void Print()
    {
        var (quick, drives) = Join(framesPerSecond: 60, roundTripMs: 120);
        Figures.Print("late joiner drives after", Stopwatch.GetElapsedTime(quick.Arrived, drives).TotalSeconds, "s");
        var (slow, _) = Join(framesPerSecond: 20, roundTripMs: 80);
        Figures.Print("lead at 20 frames a second", slow.Lead, "ticks");
    }

    /// <returns>The player, and when his first input came in time.</returns>
    private static (Latecomer Player, long Drives) Join(int framesPerSecond, int roundTripMs)
    {
        using var world = new NetworkWorld(Level, players: 0, delayMs: roundTripMs / 2);
        var player = new Latecomer(framesPerSecond);
        var playing = player.Join(Level, world.Port);
        var drives = 0L;
        Timetable.Run(world.Runtime, isPlaying: () => true, isDone: () =>
        {
            drives = drives == 0 && HasInputInTime(world.Server.Session) ? Stopwatch.GetTimestamp() : drives;
            return !playing.IsAlive;
        });
        return (player, drives);
    }

    /// <summary>Whether the tick that was just computed had the only player's own input.</summary>
    private static bool HasInputInTime(HcSession server)
    {
        foreach (var player in server.EntityManager.Query<HcSimulationPlayer>())
        {
            return server.EntityManager.Buffer<PlayerInput>(player.Entity).HasTickAt(server.GetTimeComponent().simulationTick);
        }

        return false;
    }
}
