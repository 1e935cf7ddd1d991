using System.Diagnostics;
using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Start;
using Zell.Engine;

namespace Zell.Clankers.Matches;

/// <summary>Runs the program without a display, until it ends by itself or is told to stop.</summary>
public static class DedicatedServer
{
    private const float Step = 1 / 30f;

    /// <summary>Who is later than this takes up the timetable anew, instead of hurrying after it.</summary>
    private const double MostLateSeconds = 0.25;

    /// <returns>0 when the server was told to stop, 1 when it can't listen or the match can't be loaded.</returns>
    public static int Run()
    {
        using var stop = new StopSignal();
        using var runtime = new Runtime();
        runtime.Content.LoadScene("scenes/start").Now();
        runtime.RunFrame(0);
        var state = ContextRoot.GetContainerByIdentifier(ContextId.Bootstrap).Resolve<BasicGameStateNotifier>();
        RunFrames(
            runtime,
            isPlaying: () => state.CurrentState == BasicGameStateNotifier.GameStates.InGame,
            isDone: () => stop.IsGiven || runtime.ExitCode is not null);
        return runtime.ExitCode ?? 0;
    }

    /// <summary>Runs a frame for each step, by a fixed timetable: so snapshots leave at even distances. Before the match nobody waits.</summary>
    private static void RunFrames(Runtime runtime, Func<bool> isPlaying, Func<bool> isDone)
    {
        var started = Stopwatch.GetTimestamp();
        for (var due = 0.0; !isDone(); due += Step)
        {
            var late = Stopwatch.GetElapsedTime(started).TotalSeconds - due;
            if (late > MostLateSeconds || !isPlaying())
            {
                due += late;
            }
            else if (late < 0)
            {
                Thread.Sleep(TimeSpan.FromSeconds(-late));
            }

            runtime.RunFrame(Step);
        }
    }
}
