/*
 * Entry point for reporting how the game runs, with one sender shared by sampled measurements and
 * loading times. The constructor registers frame rate, memory and battery as metrics, and callers
 * then bracket a part of the game with a start and a stop for its context. Events go out at the
 * stop, except those of StartupScreenAppears, which are sent at once. Pauses of the application
 * are passed to the loading times only, until Dispose ends the subscription.
 */
using Orvane.Core;
using Zell.Constants;
using Zell.Engine;
using Zell.Performance.PerformanceModule;
using Zell.Vantor;

namespace Zell.Performance.PerformanceTracking;

/// <summary>Tells those who make the game how it runs out there.</summary>
public sealed class PerformanceTrackingManager : IDisposable
{
    private readonly IStaticLifecycleHub hub = StaticLifecycleHub.GetInstance();
    private readonly PerformanceTrackingSender trackingSender;
    private readonly PerformanceTrackingRecordersController controller;
    private readonly LoadingTimesHelper loadingTimesHelper;

    public PerformanceTrackingManager(ITracking tracking)
    {
        hub.ApplicationPauseSignal += OnPause;
        trackingSender = new PerformanceTrackingSender(tracking);
        controller = new PerformanceTrackingRecordersController(trackingSender);
        loadingTimesHelper = new LoadingTimesHelper(trackingSender, () => Now);
        // At a target of 30 the buckets are below 18, 18 to 27 and above 27; any other target uses
        // 35 and 55. The target is read once here, so changing it later doesn't move the limits.
        float[] limits = Runtime.Current.Timing.TargetFrameRate == 30 ? [18, 27] : [35, 55];
        AddCustomPerformanceMetric(
            EnginePerformanceMetricId.FPS, new PerformanceMetric("STD_FPS", new DeltaTimeBasedFpsRecorder(), bucketConfig: limits));
        AddCustomPerformanceMetric(
            EnginePerformanceMetricId.MEMORY_RESERVED,
            new PerformanceMetric("STD_Memory", new ReservedMemoryRecorder(), PerformanceMetricsUtils.B_IN_MB));
        AddCustomPerformanceMetric(
            EnginePerformanceMetricId.BATTERY_LEVEL, new PerformanceMetric("STD_Battery", new BatteryLevelRecorder()));
    }

    private static double Now => Runtime.Current.Time.RealTimeSinceStart;

    /// <summary>From the next measurement on. It takes the place of a metric of the same name.</summary>
    public void AddCustomPerformanceMetric(EnginePerformanceMetricId id, PerformanceMetric metric)
    {
        // Captures carry only the metric's name, so the sender needs this entry to find the number
        // for the event. Removing the name from the configuration before adding keeps it from
        // being measured twice.
        trackingSender.RegisterMetricId(id, metric.Name);
        controller.ModuleConfig.RemovePerformanceMetricByName(metric.Name);
        controller.ModuleConfig.AddPerformanceMetric(metric);
    }

    public void RemovePerformanceMetricByName(string name)
    {
        // A measurement that is already running took its list of metrics at its start and goes on
        // sampling this one, but without a number it is left out when the results are sent.
        trackingSender.UnRegisterMetricByName(name);
        controller.ModuleConfig.RemovePerformanceMetricByName(name);
    }

    /// <param name="context">Where in the game.</param>
    /// <param name="periodInSeconds">How long a capture is; 0 for a single one.</param>
    public void StartPerformanceRecording(EnginePerformanceMetricContextId context, float periodInSeconds) =>
        controller.Start(context, periodInSeconds);

    /// <summary>Sends what was measured.</summary>
    public void StopPerformanceRecording(EnginePerformanceMetricContextId context, string? extraInfo) => controller.Stop(context, extraInfo);

    /// <summary>The player sees the first screen: tells how long that took, and on what machine.</summary>
    public void StartupScreenAppears(string? extraInfo)
    {
        trackingSender.SendSingleValuePerformanceTracking(
            EnginePerformanceMetricContextId.STARTUP_SCREEN, EnginePerformanceMetricId.LOADING_TIME, (float)Now, extraInfo);
        trackingSender.SendEngineDeviceInfo(extraInfo);
    }

    public void StartLoadingTimeMeasurement(EnginePerformanceMetricContextId context) => loadingTimesHelper.Start(context);

    public void StopLoadingTimeMeasurement(EnginePerformanceMetricContextId context, string? extraInfo) =>
        loadingTimesHelper.Stop(context, extraInfo);

    public void Dispose() => hub.ApplicationPauseSignal -= OnPause;

    private void OnPause(bool isPaused)
    {
        if (isPaused)
        {
            // A load started at 10, paused at 14, resumed at 20 and stopped at 25 holds 14 during
            // the pause and 6 after it, and so reports 25 - 10 - 6 = 9 seconds.
            loadingTimesHelper.Pause();
        }
        else
        {
            loadingTimesHelper.Resume();
        }
    }
}
