using System.Diagnostics;
using Zell.Clankers.Matches;
using Zell.Clankers.Presentation;
using Zell.Clankers.Quality;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Desktop;
using Zell.Engine.Devices;

namespace Zell.Clankers.Bench.Rendering;

/// <summary>What a player's frame costs to draw: six vehicles drive on the course. The still scene is there to compare renderers with.</summary>
public sealed class FrameScenario : IScenario
{
    private const int Frames = 60;
    private const int SettlingFrames = 240;

    public string Name => "frame";

    public string Summary => "drawing the drive course with six vehicles at 1280x720, with a line for each pass";

    public void Run()
    {
        using var runtime = new Runtime();
        using var window = new DesktopWindow(new WindowSettings { Title = "bench", VerticalSync = false });
        window.Connect(runtime);
        ModelFile.Register(runtime.Content);
        using var pipeline = new RenderPipeline(window.Graphics, new PipelineSettings());
        using var quality = new GraphicsQuality(runtime, window, pipeline, wanted: null, adjusts: false);
        var setup = new MatchSetup().Choose("course", drivers: 5);
        using (var runner = setup.CreateRunner(MatchPicture.Of(setup)))
        {
            runner.Initialize();
            runtime.Devices.Keyboard.Press(Key.W);
            runtime.Devices.Keyboard.Press(Key.D);
            for (var i = 0; i < SettlingFrames; i++)
            {
                runtime.RunFrame(1 / 60f);
            }

            var (time, bytes) = Measure();
            Figures.Print("frame", time, "ms");
            PrintScene();
            PrintPasses();
            Figures.Print("draw calls", Enumerable.Range(0, Frames * 4).Average(_ => CountDraws()), "");
            Figures.Print("allocated per frame", bytes, "B");
        }

        runtime.RunFrame(1 / 60f);
        Showcase.Open("chase");
        Figures.Print("still scene 'chase'", Measure().Time, "ms");

        void Draw()
        {
            window.Present();
            runtime.RunFrame(1 / 60f);
            pipeline.Render(window.Width, window.Height);
            window.Graphics.Finish();
        }

        // Where the others drive decides how many of them are seen.
        int CountDraws()
        {
            Draw();
            return window.Graphics.DrawCalls;
        }

        // Medians: lists of sprites still grow now and then.
        (double Time, double Bytes) Measure()
        {
            for (var i = 0; i < Frames; i++)
            {
                Draw();
            }

            var times = new double[Frames];
            var bytes = new double[Frames];
            for (var i = 0; i < Frames; i++)
            {
                window.Present();
                runtime.RunFrame(1 / 60f);
                var before = GC.GetAllocatedBytesForCurrentThread();
                var start = Stopwatch.GetTimestamp();
                pipeline.Render(window.Width, window.Height);
                window.Graphics.Finish();
                times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
                bytes[i] = GC.GetAllocatedBytesForCurrentThread() - before;
            }

            Array.Sort(times);
            Array.Sort(bytes);
            return (times[Frames / 2], bytes[Frames / 2]);
        }

        // Rules, figures, cameras and sounds: all that a frame takes before anything is drawn.
        void PrintScene()
        {
            var (times, garbage) = (new double[Frames * 4], new double[Frames * 4]);
            for (var i = 0; i < times.Length; i++)
            {
                var before = GC.GetAllocatedBytesForCurrentThread();
                var start = Stopwatch.GetTimestamp();
                runtime.RunFrame(1 / 60f);
                times[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
                garbage[i] = GC.GetAllocatedBytesForCurrentThread() - before;
            }

            Array.Sort(times);
            Array.Sort(garbage);
            Figures.Print("scene", times[times.Length / 2], "ms");
            Figures.Print("allocated per scene", garbage[garbage.Length / 2], "B");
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
