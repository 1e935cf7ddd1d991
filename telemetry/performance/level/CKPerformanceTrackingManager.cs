/*
 * Adds this game's own metrics to the shared PerformanceTrackingManager and takes them out again.
 * Both start methods register the frame rate metric before recording begins, and the gameplay one
 * also registers a metric for each entry of netClientMetricList. The stop methods end the
 * recording under the current quality funnel id and then remove those metrics by name, so a start
 * and its stop must agree on the names. Startup and loading time calls are passed on as they are.
 */
using Zell.Constants;
using Zell.Engine;
using Zell.Halcyon.Net;
using Zell.Performance.PerformanceModule;
using Zell.Performance.PerformanceTracking;
using static Zell.Clankers.Tracking.NetClientSessionRecorder;

namespace Zell.Clankers.Tracking;

/// <summary>Measures what only this game has: frame rates against its own aim, and in a match the connection.</summary>
public sealed class CKPerformanceTrackingManager
{
    private const string CkFpsMetricName = "CK_FPS";

    /// <summary>
    /// The limits ascend, and n of them make n + 1 buckets. For EstimatedRtt, 0 falls in the first
    /// bucket, 60 in the second and 61 in the third. The leading 0 keeps samples taken without a
    /// connection apart from the positive ones.
    /// </summary>
    private static readonly NetClientMetricConfig[] netClientMetricList =
    [
        new(MetricType.PredictedTicksAheadOfServer, EnginePerformanceMetricId.CK_PREDICTED_TICKS_AHEAD, [0, 1, 4, 8, 12]),
        new(MetricType.RequiredPredictionTicksAheadOfServer, EnginePerformanceMetricId.CK_REQUIRED_PREDICTED_TICKS_AHEAD, [0, 1, 4, 6, 8, 12]),
        new(MetricType.InputSendSize, EnginePerformanceMetricId.CK_INPUT_SEND_SIZE, [0, 20, 50, 100]),
        new(MetricType.AdjustedTimeScale, EnginePerformanceMetricId.CK_ADJUSTED_TIME_SCALE, [0, 1, 1]),
        new(MetricType.EstimatedRtt, EnginePerformanceMetricId.CK_ESTIMATED_RTT, [0, 60, 100, 200]),
        new(MetricType.DeviationRtt, EnginePerformanceMetricId.CK_DEVIATION_RTT, [0, 10, 20, 40, 100]),
        new(MetricType.SnapshotRecvSize, EnginePerformanceMetricId.CK_SNAPSHOT_RECV_SIZE, [0, 200, 300, 500, 1000, 1200]),
        new(MetricType.MissedInputsDelta, EnginePerformanceMetricId.CK_MISSED_INPUT_DELTA, [0, 0.1f]),
    ];

    private readonly PerformanceTrackingManager performanceTrackingManager;
    private IQualityProfileFunnel? profilesTrackingManager;

    public CKPerformanceTrackingManager(PerformanceTrackingManager performanceTrackingManager)
    {
        this.performanceTrackingManager = performanceTrackingManager;
        performanceTrackingManager.RemovePerformanceMetricByName("STD_FPS");
    }

    /// <summary>
    /// Asked anew at each stop, so a recording goes out under the quality in force when it ends. It
    /// is null until a manager is set and a quality chosen.
    /// </summary>
    private string? ProfileFunnelId => profilesTrackingManager?.GetQualityProfileFunnelId();

    public void SetProfilesTrackingManager(IQualityProfileFunnel manager) => profilesTrackingManager = manager;

    /// <param name="netSession">The match; none if it is played alone.</param>
    public void StartGamePlayPerformanceRecording(IHcNetClientSession? netSession)
    {
        AddFPSMetric();
        foreach (var (type, id, limits) in netClientMetricList)
        {
            // New recorders at each start let the count of missed inputs begin at 0 again. Without
            // a session they are still added and measure 0.
            var recorder = new NetClientSessionRecorder(type) { netSession = netSession };
            performanceTrackingManager.AddCustomPerformanceMetric(id, new PerformanceMetric(type.ToString(), recorder, bucketConfig: limits));
        }

        performanceTrackingManager.StartPerformanceRecording(EnginePerformanceMetricContextId.GAMEPLAY, 0);
    }

    public void StopGamePlayPerformanceRecording()
    {
        StopPerformanceRecording(EnginePerformanceMetricContextId.GAMEPLAY);
        foreach (var metric in netClientMetricList)
        {
            // Must be the same string under which the start method named the metric.
            performanceTrackingManager.RemovePerformanceMetricByName(metric.metricType.ToString());
        }
    }

    /// <param name="context">Where in the game.</param>
    /// <param name="periodInSeconds">How long a capture is; 0 for a single one.</param>
    public void StartPerformanceRecording(EnginePerformanceMetricContextId context, float periodInSeconds)
    {
        AddFPSMetric();
        performanceTrackingManager.StartPerformanceRecording(context, periodInSeconds);
    }

    /// <summary>Sends what was measured.</summary>
    public void StopPerformanceRecording(EnginePerformanceMetricContextId context)
    {
        performanceTrackingManager.StopPerformanceRecording(context, ProfileFunnelId);
        performanceTrackingManager.RemovePerformanceMetricByName(CkFpsMetricName);
    }

    public void StartupScreenAppears(string? extraInfo) => performanceTrackingManager.StartupScreenAppears(extraInfo);

    public void StartLoadingTimeMeasurement(EnginePerformanceMetricContextId context) =>
        performanceTrackingManager.StartLoadingTimeMeasurement(context);

    public void StopLoadingTimeMeasurement(EnginePerformanceMetricContextId context, string? extraInfo) =>
        performanceTrackingManager.StopLoadingTimeMeasurement(context, extraInfo);

    /// <summary>The limits of good and bad frame rates, where the game aims for one.</summary>
    private static float[]? GetFrameRateLimits()
    {
        // Vertical sync goes before TargetFrameRate, which counts only if the sync is neither 1
        // nor 2.
        var timing = Runtime.Current.Timing;
        var target = timing.VerticalSync switch
        {
            2 => 30,
            1 => 60,
            _ => timing.TargetFrameRate,
        };
        // With a target of 30, 18 and less is the lowest bucket, 25 falls in the middle one and 28
        // in the highest. Any other target, such as 120, gives null, and the metric then has no
        // buckets.
        return target switch
        {
            60 => [35, 55],
            30 => [18, 27],
            _ => null,
        };
    }

    /// <summary>
    /// The limits are read when the metric is made, so a new target counts from the next start.
    /// </summary>
    private void AddFPSMetric() => performanceTrackingManager.AddCustomPerformanceMetric(
        EnginePerformanceMetricId.FPS, new PerformanceMetric(CkFpsMetricName, new DeltaTimeBasedFpsRecorder(), bucketConfig: GetFrameRateLimits()));

    private sealed record NetClientMetricConfig(MetricType metricType, EnginePerformanceMetricId metricId, float[] bucketConfig);
}
