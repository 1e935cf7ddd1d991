/*
 * Keeps one recorder for each context, so measurements in different contexts can overlap. Start
 * takes the metrics that ModuleConfig holds at that moment, and Stop hands the captures and the
 * duration to the sender. Stopping a context that isn't running does nothing.
 */
using Zell.Constants;
using Zell.Engine;
using Zell.Performance.PerformanceModule;

namespace Zell.Performance.PerformanceTracking;

/// <summary>Measures in several parts of the game at once, and has each measurement sent when it ends.</summary>
internal sealed class PerformanceTrackingRecordersController(PerformanceTrackingSender trackingSender)
{
    private readonly Dictionary<EnginePerformanceMetricContextId, TrackingMeasurement> recordersMap = [];

    /// <summary>What is measured.</summary>
    internal PerformanceModuleConfig ModuleConfig { get; } = new();

    private static double Now => Runtime.Current.Time.RealTimeSinceStart;

    /// <summary>One that runs already goes on.</summary>
    internal void Start(EnginePerformanceMetricContextId context, float periodInSeconds)
    {
        if (!recordersMap.ContainsKey(context))
        {
            var recorder = new PerformanceRecorder(ModuleConfig);
            recordersMap.Add(context, new TrackingMeasurement(recorder, Now));
            recorder.StartRecording(periodInSeconds);
        }
    }

    internal void Stop(EnginePerformanceMetricContextId context, string? extraInfo)
    {
        if (recordersMap.Remove(context, out var measurement))
        {
            // Must come before GetResults, which gives null until a recording has ended. The
            // duration is real time from Start to Stop, so it also covers the first frame, which
            // isn't recorded.
            measurement.Recorder.StopRecording();
            trackingSender.SendAggregatedMetricTracking(
                context, measurement.Recorder.GetResults()!, (float)(Now - measurement.StartUpTime), extraInfo);
        }
    }

    private sealed record TrackingMeasurement(PerformanceRecorder Recorder, double StartUpTime);
}
