/*
 * Draws a debug panel of performance figures while IsShown is true. Each late update samples the
 * metrics and feeds the frame-time graph, and every half second the text lines are rewritten.
 * Changing IsShown runs Follow, which builds fresh metrics and sets up the graph, or takes graph
 * and lines away again. DebugGUI gets the metric objects themselves as handles, so the instances
 * that were shown must also be the ones removed.
 */
using System.Globalization;
using Zell.Debugging;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;
using static Zell.Performance.PerformanceModule.PerformanceMetricsUtils;

namespace Zell.Performance.PerformanceModule;

/// <summary>Shows how the game runs: a line for each metric with its average, least and most of late, and the frame time as a graph.</summary>
public sealed class PerformanceMonitor : Behaviour
{
    private const float TextUpdateSeconds = 0.5f;

    /// <summary>Milliseconds of two frames at 60 a second: a longer one widens the graph.</summary>
    private const float UsualFrameTime = 33;

    /// <summary>
    /// REAL_FRAME_TIME has to stay first, because FrameTime takes metrics[0] for the graph.
    /// </summary>
    private static readonly PredefinedMetricType[] Shown =
    [
        PredefinedMetricType.REAL_FRAME_TIME, PredefinedMetricType.REAL_FPS, PredefinedMetricType.FRAME_TIMING_CPU_TIME,
        PredefinedMetricType.FRAME_TIMING_GPU_TIME, PredefinedMetricType.TOTAL_MEMORY, PredefinedMetricType.RESERVED_MEMORY,
    ];

    private PerformanceMetric[] metrics = [];
    private bool isFirstFrame;
    private double nextText;

    [CMDToggle("Performance", groupPath: "Panels")]
    public bool IsShown
    {
        get;
        set
        {
            // Setting true twice would otherwise replace the metrics and lose the handles of the
            // lines and graph already shown.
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

        // The first frame is sampled too, so that a recorder measuring from its previous call gets
        // a starting point; only the statistics leave it out.
        foreach (var metric in metrics)
        {
            metric.Update(isFirstFrame);
        }

        if (!isFirstFrame)
        {
            // Drawn from the engine's own delta, turned into milliseconds, so it can differ
            // slightly from the sample in the text line.
            DebugGUI.Graph(FrameTime, Runtime.Current.Time.RealDeltaTime * 1000);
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
        $"{metric.Name}: {metric.Stats.GetMavg():0.00} | {metric.Stats.GetMovingMin():0.00} | {metric.Stats.GetMovingMax():0.00}");

    private void Follow()
    {
        if (IsShown)
        {
            metrics = Array.ConvertAll(Shown, type => GetPerformanceMetricByPredefinedMetricType(type).Clone(hasGraph: true));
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
