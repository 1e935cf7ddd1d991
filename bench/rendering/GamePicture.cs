using System.Diagnostics;
using Zell.Clankers.Quality;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Bench.Rendering;

/// <summary>The game as players see it, at 1280x720. It goes on by a frame whenever it is measured.</summary>
internal sealed class GamePicture : IDisposable
{
    private const float Step = 1 / 60f;

    private readonly DesktopWindow window = new(new WindowSettings { Title = "bench", VerticalSync = false });
    private readonly GraphicsQuality quality;

    public GamePicture()
    {
        window.Connect(Runtime);
        ModelFile.Register(Runtime.Content);
        Pipeline = new RenderPipeline(window.Graphics, new PipelineSettings());
        quality = new GraphicsQuality(Runtime, window, Pipeline, wanted: null, adjusts: false);
    }

    public Runtime Runtime { get; } = new();

    public RenderPipeline Pipeline { get; }

    /// <summary>Those of the last frame that was drawn.</summary>
    public int DrawCalls => window.Graphics.DrawCalls;

    public void Dispose()
    {
        quality.Dispose();
        Pipeline.Dispose();
        window.Dispose();
        Runtime.Dispose();
    }

    /// <summary>Rules, figures, cameras and sounds: all that a frame takes before anything is drawn.</summary>
    public Cost Advance()
    {
        var (bytes, start) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
        Runtime.RunFrame(Step);
        return CostSince(bytes, start);
    }

    /// <summary>Goes on by a frame and draws it, which alone is measured.</summary>
    public Cost Draw()
    {
        window.Present();
        Runtime.RunFrame(Step);
        var (bytes, start) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.GetTimestamp());
        Pipeline.Render(window.Width, window.Height);
        window.Graphics.Finish();
        return CostSince(bytes, start);
    }

    /// <summary>What it costs to draw a frame, once as many have been drawn as are measured.</summary>
    public Cost MeasureDrawing(int frames)
    {
        for (var i = 0; i < frames; i++)
        {
            Draw();
        }

        return Median(frames, Draw);
    }

    /// <summary>The usual cost of something: lists of sprites still grow now and then.</summary>
    public static Cost Median(int times, Func<Cost> measure)
    {
        var costs = Enumerable.Range(0, times).Select(_ => measure()).ToList();
        return new Cost(
            costs.Select(cost => cost.Nanoseconds).Order().ElementAt(times / 2),
            costs.Select(cost => cost.Bytes).Order().ElementAt(times / 2));
    }

    private static Cost CostSince(long bytes, long start) =>
        new(Stopwatch.GetElapsedTime(start).TotalNanoseconds, GC.GetAllocatedBytesForCurrentThread() - bytes);
}
