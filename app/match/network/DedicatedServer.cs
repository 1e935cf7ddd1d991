using System.Diagnostics;
using System.Net;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.App;

/// <summary>Runs one match after the other for whoever joins, without a display, until the program is told to stop.</summary>
public static class DedicatedServer
{
    private static readonly TimeSpan Frame = TimeSpan.FromSeconds(1 / 60.0);

    /// <returns>0 when the server was told to stop, 1 when it can't listen or the match can't be loaded.</returns>
    public static int Run(MatchSelection selection, int port)
    {
        using var stop = new StopSignal();
        using var runtime = new Runtime();
        var network = new MultiplayerContext
        {
            DesiredConnectionMode = MultiplayerContext.ConnectionMode.Server,
            DesiredServerEndPoint = new IPEndPoint(IPAddress.Any, port),
        };
        while (!stop.IsGiven)
        {
            var match = new LevelHalcyonRunner(new MatchContent(), selection, network);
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

        return 0;
    }

    /// <summary>Plays a match to its end, unless nobody can join it.</summary>
    private static void PlayMatch(Runtime runtime, LevelHalcyonRunner match, StopSignal stop)
    {
        match.Initialize();
        var server = match.ServerSessionState!;
        var gamemode = match.ServerSession!.GetSessionState<GamemodeSimulationState>();
        RunFrames(runtime, () =>
            stop.IsGiven || match.HasFailed || server.HasFailedToListen || gamemode is { CurrentGamemodeState: GamemodeState.Exit });
        match.Dispose();

        // In the next frame the players learn of the end, and the port is free again.
        runtime.RunFrame(0);
    }

    /// <summary>Keeps to real time as well as the machine's clock allows.</summary>
    private static void RunFrames(Runtime runtime, Func<bool> isDone)
    {
        var previous = Stopwatch.GetTimestamp();
        while (!isDone())
        {
            var rest = Frame - Stopwatch.GetElapsedTime(previous);
            if (rest > TimeSpan.Zero)
            {
                Thread.Sleep(rest);
            }

            var now = Stopwatch.GetTimestamp();
            runtime.RunFrame((float)Stopwatch.GetElapsedTime(previous, now).TotalSeconds);
            previous = now;
        }
    }
}
