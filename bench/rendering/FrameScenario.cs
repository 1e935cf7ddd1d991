using System.Diagnostics;
using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Bench.Rendering;

/// <summary>What a player's frame costs to draw: a full roof-top with six vehicles, effects and all.</summary>
public sealed class FrameScenario : IScenario
{
    private const int Frames = 60;

    public string Name => "frame";

    public string Summary => "drawing a match at 1280x720, with a line for each pass";

    public void Run()
    {
        using var runtime = new Runtime();
        using var window = new DesktopWindow(new WindowSettings { Title = "bench", VerticalSync = false });
        ModelFile.Register(runtime.Content);
        using var pipeline = new RenderPipeline(window.Graphics, new PipelineSettings());
        Showcase.Open("chase");
        Clankers.Rendering.Figures.Vehicle("racer", new Vector3(-1, 0, 8), 120, new Outfit("TeamA", "beam"));   // the sixth player
        for (var i = 0; i < Frames; i++)
        {
            Draw();
        }

        var times = new double[Frames];
        var drawing = 0L;
        foreach (ref var time in times.AsSpan())
        {
            runtime.RunFrame(1 / 60f);
            var before = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            pipeline.Render(window.Width, window.Height);
            window.Graphics.Finish();
            time = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            drawing += GC.GetAllocatedBytesForCurrentThread() - before;
        }

        Array.Sort(times);
        Figures.Print("frame", times[Frames / 2], "ms");
        PrintPasses();
        Draw();
        Figures.Print("draw calls", window.Graphics.DrawCalls, "");
        Figures.Print("allocated per frame", drawing / (double)Frames, "B");

        void Draw()
        {
            window.Present();
            runtime.RunFrame(1 / 60f);
            pipeline.Render(window.Width, window.Height);
            window.Graphics.Finish();
        }

        void PrintPasses()
        {
            pipeline.Profile.IsOn = true;
            var sums = new Dictionary<string, double>();
            for (var i = 0; i < Frames; i++)
            {
                Draw();
                foreach (var (name, milliseconds) in pipeline.Profile.Parts)
                {
                    sums[name] = sums.GetValueOrDefault(name) + milliseconds;
                }
            }

            pipeline.Profile.IsOn = false;
            foreach (var (name, sum) in sums)
            {
                Figures.Print($"  {name}", sum / Frames, "ms");
            }
        }
    }
}
