using System.Diagnostics;
using Zell.Clankers.Matches;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Storage;

namespace Zell.Clankers.App;

/// <summary>The game without a window, for a player that is no person: everything runs but the drawing, as fast as for a person.</summary>
internal static class HeadlessClient
{
    private const float Frame = 1 / 60f;

    /// <returns>0 when it got to the result of a match; else the log says where it stopped.</returns>
    public static int Run(DataFolder folder)
    {
        using var stop = new StopSignal();
        using var runtime = new Runtime { DataFolder = folder };
        ModelFile.Register(runtime.Content);
        runtime.Content.RegisterStandIn(CanvasShape.Missing);
        runtime.Content.LoadScene("scenes/start").Now();
        var previous = Stopwatch.GetTimestamp();
        while (!stop.IsGiven && runtime.ExitCode is null)
        {
            var left = Frame - Stopwatch.GetElapsedTime(previous).TotalSeconds;
            if (left > 0)
            {
                Thread.Sleep(TimeSpan.FromSeconds(left));
            }

            var now = Stopwatch.GetTimestamp();
            runtime.RunFrame((float)Stopwatch.GetElapsedTime(previous, now).TotalSeconds);
            previous = now;
        }

        return runtime.ExitCode ?? 1;
    }
}
