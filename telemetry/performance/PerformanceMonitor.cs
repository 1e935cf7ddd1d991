using System.Globalization;
using Zell.Debugging;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Performance.PerformanceModule;

/// <summary>Shows how the game runs: a line for each metric with its average, least and most of late, and the frame time as a graph.</summary>
public sealed class PerformanceMonitor : Behaviour
{
    private const float BytesToMegabytes = 1f / (1 << 20);
    private const float TextUpdateSeconds = 0.5f;

    /// <summary>Milliseconds of two frames at 60 a second: a longer one widens the graph.</summary>
    private const float UsualFrameTime = 33;

    private PerformanceMetric[] metrics = [];
    private bool isFirstFrame;
    private double nextText;

    [CMDToggle("Performance", groupPath: "Panels")]
    public bool IsShown
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                Follow();
            }
        }
    }

    /// <summary>The one that is also a graph.</summary>
    private PerformanceMetric FrameTime => metrics[0];

    protected override void OnAwake() => DebugMembers.Current.Add(this);

    protected override void OnDestroy() => DebugMembers.Current.Remove(this);

    protected override void OnLateUpdate()
    {
        if (!IsShown)
        {
            return;
        }

        foreach (var metric in metrics)
        {
            var sample = metric.Update(isFirstFrame);
            if (metric == FrameTime && !isFirstFrame)
            {
                DebugGUI.Graph(metric, sample);
            }
        }

        isFirstFrame = false;
        var now = Runtime.Current.Time.RealTimeSinceStart;
        if (now >= nextText)
        {
            nextText = now + TextUpdateSeconds;
            foreach (var metric in metrics)
            {
                DebugGUI.LogPersistent(metric, Describe(metric));
            }
        }
    }

    private static string Describe(PerformanceMetric metric) => string.Create(
        CultureInfo.InvariantCulture,
        $"{metric.Name}: {metric.Stats.MovingAverage:0.00} | {metric.Stats.MovingMin:0.00} | {metric.Stats.MovingMax:0.00}");

    private void Follow()
    {
        if (IsShown)
        {
            metrics =
            [
                new PerformanceMetric("Real frameTime (ms)", new RealFrameTimeRecorder()),
                new PerformanceMetric("Real FPS", new RealFpsRecorder()),
                new PerformanceMetric("Total memory (MB)", new TotalMemoryRecorder(), BytesToMegabytes),
                new PerformanceMetric("Reserved mem (MB)", new ReservedMemoryRecorder(), BytesToMegabytes),
            ];
            isFirstFrame = true;
            DebugGUI.SetGraphProperties(FrameTime, FrameTime.Name, 0, UsualFrameTime, 0, Color.White, autoScale: true);
            return;
        }

        DebugGUI.RemoveGraph(FrameTime);
        foreach (var metric in metrics)
        {
            DebugGUI.RemovePersistent(metric);
        }
    }
}
