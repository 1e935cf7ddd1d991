using System.Diagnostics;
using System.Net;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Matches;

/// <summary>Runs one match after the other for whoever joins, without a display, until the program is told to stop.</summary>
public static class DedicatedServer
{
    private const float Step = 1 / 30f;

    /// <summary>Who is later than this takes up the timetable anew, instead of hurrying after it.</summary>
    private const double MostLateSeconds = 0.25;

    /// <returns>0 when the server was told to stop, 1 when it can't listen or the match can't be loaded.</returns>
    public static int Run(Func<MatchSetup> choose, int port)
    {
        using var stop = new StopSignal();
        using var runtime = new Runtime();
        var setup = choose();
        setup.Network.DesiredConnectionMode = MultiplayerContext.ConnectionMode.Server;
        setup.Network.DesiredServerEndPoint = new IPEndPoint(IPAddress.Any, port);
        while (!stop.IsGiven && runtime.ExitCode is null)
        {
            var match = setup.CreateRunner();
            PlayMatch(runtime, match, stop);
            if (match.ServerSessionState!.HasFailedToListen)
            {
                EngineLog.Error($"The server can't listen on port {port}.");
            }

            if (match.HasFailed || match.ServerSessionState.HasFailedToListen)
            {
                return 1;
            }
        }

        return runtime.ExitCode ?? 0;
    }

    /// <summary>Plays a match to its end, unless nobody can join it.</summary>
    private static void PlayMatch(Runtime runtime, LevelHalcyonRunner match, StopSignal stop)
    {
        match.Initialize();
        var server = match.ServerSessionState!;
        var gamemode = match.ServerSession!.GetSessionState<GamemodeSimulationState>();
        RunFrames(runtime, () =>
            stop.IsGiven || runtime.ExitCode is not null || match.HasFailed || server.HasFailedToListen || gamemode is { CurrentGamemodeState: GamemodeState.Exit });
        match.Dispose();

        // In the next frame the players learn of the end, and the port is free again.
        runtime.RunFrame(0);
    }

    /// <summary>Runs a frame for each step, by a fixed timetable: so snapshots leave at even distances.</summary>
    private static void RunFrames(Runtime runtime, Func<bool> isDone)
    {
        var started = Stopwatch.GetTimestamp();
        for (var due = 0.0; !isDone(); due += Step)
        {
            var late = Stopwatch.GetElapsedTime(started).TotalSeconds - due;
            if (late < 0)
            {
                Thread.Sleep(TimeSpan.FromSeconds(-late));
            }
            else if (late > MostLateSeconds)
            {
                due += late;
            }

            runtime.RunFrame(Step);
        }
    }
}
