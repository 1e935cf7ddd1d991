/*
 * Builds tracking events and hands them to ITracking. Aggregated results find their event number
 * by metric name in nameIdMap, which has to be filled through RegisterMetricId beforehand. A
 * metric with one capture becomes an event of plain numbers, one with several an event of JSON
 * arrays. Single values and device details don't use the map.
 */
using System.Globalization;
using Orvane.Core;
using Zell.Constants;
using Zell.Engine;
using Zell.EnginePerformanceMetrics;
using Zell.Performance.PerformanceModule;
using Zell.Vantor;

namespace Zell.Performance.PerformanceTracking;

/// <summary>Makes events of what was measured.</summary>
public sealed class PerformanceTrackingSender(ITracking zellTracking)
{
    private readonly Dictionary<string, EnginePerformanceMetricId> nameIdMap = [];

    /// <summary>Only metrics with a number are sent. A known name gets the new one.</summary>
    public void RegisterMetricId(EnginePerformanceMetricId metricId, string metricName) => nameIdMap[metricName] = metricId;

    public void UnRegisterMetricByName(string metricName) => nameIdMap.Remove(metricName);

    public void SendSingleValuePerformanceTracking(
        EnginePerformanceMetricContextId context, EnginePerformanceMetricId metricId, float value, string? extraInfo) =>
        zellTracking.TrackEvent(AutoCompletingBuilder.PerformanceMetricSingleValue2(
            GetTimeInSecondsSince1970(), (int)metricId, (int)context, value, extraInfo));

    /// <summary>An event for each metric that has any samples.</summary>
    public void SendAggregatedMetricTracking(
        EnginePerformanceMetricContextId context, IReadOnlyList<MetricCapture> captureResults, float measurementDuration, string? extraInfo)
    {
        foreach (var metric in captureResults)
        {
            // One capture with samples is enough to send the metric with all its captures, empty
            // ones included, so positions in the arrays still match the captures.
            if (nameIdMap.TryGetValue(metric.metricName, out var id) && metric.captures.Exists(capture => capture.samplesCount > 0))
            {
                // A period of 0 leaves just the capture taken at the stop, and so the plain form.
                // With a period of 10 seconds and a stop after 25 there are three: two full ones
                // and the remaining 5 seconds.
                zellTracking.TrackEvent(metric.captures is [var only]
                    ? Describe((int)id, (int)context, metric, only, measurementDuration, extraInfo)
                    : DescribeOverTime((int)id, (int)context, metric, measurementDuration, extraInfo));
            }
        }
    }

    /// <summary>Tells on what machine all of it was measured.</summary>
    public void SendEngineDeviceInfo(string? extraInfo)
    {
        var (device, display) = (Runtime.Current.Device, Runtime.Current.Devices.Display);
        zellTracking.TrackEvent(AutoCompletingBuilder.PerformanceMetricDeviceInfo(
            display.Width, display.Height, device.System, device.Processor, device.ProcessorFrequency, device.ProcessorCount,
            device.SystemMemory, device.Model, device.ScreenDpi, device.Type, device.GraphicsMemory, device.GraphicsName,
            device.GraphicsVersion, device.GraphicsShaderLevel, graphicsMultiThreaded: false, extraInfo));
    }

    private static long GetTimeInSecondsSince1970() => DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    /// <summary>
    /// The lambda reads captures[0], which is the same snapshot as capture, because C# doesn't let
    /// a lambda use an in parameter.
    /// </summary>
    private static string Describe(
        int id, int context, MetricCapture metric, in StatsSnapshot capture, float measurementDuration, string? extraInfo) =>
        AutoCompletingBuilder.PerformanceMetricAggregated2(
            GetTimeInSecondsSince1970(), id, context, measurementDuration, capture.avg, capture.variance, capture.min, capture.max,
            capture.samplesCount, Buckets(metric, bucket => metric.captures[0].buckets![bucket]), extraInfo);

    private static string DescribeOverTime(int id, int context, MetricCapture metric, float measurementDuration, string? extraInfo)
    {
        return AutoCompletingBuilder.PerformanceMetricAggregatedOverTime2(
            GetTimeInSecondsSince1970(), id, context, Each(capture => capture.avg), Each(capture => capture.variance),
            Each(capture => capture.min), Each(capture => capture.max), Each(capture => capture.samplesCount), measurementDuration,
            Buckets(metric, bucket => metric.captures.ConvertAll(capture => capture.buckets![bucket])), extraInfo);

        // Writes one value per capture, oldest first, so averages of 58.5 and 60 become [58.5,60].
        string Each<T>(Converter<StatsSnapshot, T> read) => JsonSerializer.Serialize(metric.captures.ConvertAll(read));
    }

    /// <summary>A JSON object with a member for each bucket, named after its limits; nothing for a metric without any.</summary>
    private static string Buckets<T>(MetricCapture metric, Func<int, T> read)
    {
        // Callers' read delegates run only past this check, so they may assume buckets exist only
        // where a metric with limits also has them in its snapshots.
        if (metric.bucketConfig is not { Length: > 0 } limits)
        {
            return "";
        }

        var buckets = new Dictionary<string, T>();
        // Runs one past the last limit for the open bucket at the top: limits 35 and 55 give the
        // names 0_35, 35_55 and 55_Plus. Limits have to differ after rounding to one decimal, or
        // two buckets could share a name and the later would replace the earlier.
        for (var bucket = 0; bucket <= limits.Length; bucket++)
        {
            var least = bucket == 0 ? "0" : Text(limits[bucket - 1]);
            buckets[$"{least}_{(bucket == limits.Length ? "Plus" : Text(limits[bucket]))}"] = read(bucket);
        }

        return JsonSerializer.Serialize(buckets);

        static string Text(float limit) => limit.ToString("0.#", CultureInfo.InvariantCulture);
    }
}
