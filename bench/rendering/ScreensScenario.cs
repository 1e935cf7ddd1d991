using System.Diagnostics;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Road;
using Zell.Clankers.Ui;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Bench.Rendering;

/// <summary>What the interface costs by itself: a frame of the engine, and painting all canvases. The scene behind isn't drawn.</summary>
public sealed class ScreensScenario : IScenario
{
    private const float Step = 1 / 60f;
    private const int Starting = 60;
    private const int Changing = 60;
    private const int Settling = 60;
    private const int Standing = 90;

    public string Name => "screens";

    public string Summary => "updating and painting the interface at 1280x720, while screens stand still and while they come";

    public void Run()
    {
        ScreenScenes.Register();
        DisplayScene.Register();
        var (worst, bytes) = (0.0, 0L);
        foreach (var (name, showcase) in new[]
        {
            ("lobby", "lobby"), ("collection", "collection"), ("upgrade", "upgrade"), ("result", "result"), ("match display", "display"),
        })
        {
            var (time, slowest, allocated) = Measure(showcase);
            Figures.Print(name, time, "ms");
            (worst, bytes) = (Math.Max(worst, slowest), Math.Max(bytes, allocated));
        }

        Figures.Print("worst while changing", worst, "ms");
        Figures.Print("allocated per frame", bytes, "B");
    }

    /// <summary>The first time a screen opens, its code is compiled, so only the second time counts.</summary>
    private static (double Time, double Slowest, long Bytes) Measure(string showcase)
    {
        Play(showcase);
        return Play(showcase);
    }

    private static (double Time, double Slowest, long Bytes) Play(string showcase)
    {
        using var runtime = new Runtime();
        using var window = new DesktopWindow(new WindowSettings { Title = "bench", VerticalSync = false });
        window.Connect(runtime);
        ModelFile.Register(runtime.Content);
        runtime.Content.RegisterStandIn(CanvasShape.Missing);
        using var canvas = new CanvasSurface(window);

        // In the game, too, a second or more passes before the first screen.
        for (var i = 0; i < Starting; i++)
        {
            Frame();
        }

        Showcase.Open(showcase);

        // The first frames load what is shown.
        Frame();
        Frame();
        var slowest = 0.0;
        for (var i = 0; i < Changing; i++)
        {
            slowest = Math.Max(slowest, Frame().Time);
        }

        for (var i = 0; i < Settling; i++)
        {
            Frame();
        }

        var times = new double[Standing];
        var bytes = new long[Standing];
        for (var i = 0; i < Standing; i++)
        {
            (times[i], bytes[i]) = Frame();
        }

        Array.Sort(times);
        Array.Sort(bytes);
        return (times[Standing / 2], slowest, bytes[Standing / 2]);

        (double Time, long Bytes) Frame()
        {
            window.Present();
            var (allocated, start) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
            runtime.RunFrame(Step);
            runtime.Canvases.Paint(canvas.Begin());
            canvas.End();
            window.Graphics.Finish();
            return (Stopwatch.GetElapsedTime(start).TotalMilliseconds, GC.GetAllocatedBytesForCurrentThread() - allocated);
        }
    }
}
