using System.Diagnostics;
using Zell.Engine;

namespace Zell.Clankers.Matches;

/// <summary>Runs a frame for each step of a match, by a fixed timetable: so what is sent leaves at even distances.</summary>
public static class Timetable
{
    public const float Step = 1 / 30f;

    /// <summary>Who is later than this takes up the timetable anew, instead of hurrying after it.</summary>
    private const double MostLateSeconds = 0.25;

    /// <param name="runtime">The engine.</param>
    /// <param name="isPlaying">Before that nobody waits, and the frames follow each other at once.</param>
    /// <param name="isDone">Asked before each frame.</param>
    public static void Run(Runtime runtime, Func<bool> isPlaying, Func<bool> isDone)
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
