/*
 * Builds the JSON text of events on performance figures and on the device they come from. Each
 * method passes its values to OfInstallation, which puts two places for player and installation in
 * front, so the first argument lands at place 2. The order of the parameters isn't always that of
 * the places: compare the lists before changing either.
 */
using static Zell.Clankers.Tracking.JsonUtil;

namespace Zell.EnginePerformanceMetrics;

/// <summary>The events that tell how the game runs. Who reads them finds their values by place, so the order of each stays.</summary>
public static class AutoCompletingBuilder
{
    /// <summary>
    /// Time 100, metric 3, context 0, value 16.5 and an empty extra text give the params
    /// [0,"",100,3,0,16.5,""].
    /// </summary>
    public static string PerformanceMetricSingleValue2(long timeSeconds, int metricId, int contextId, float metricValue, string? extraInfo) =>
        OfInstallation(354403, timeSeconds, metricId, contextId, metricValue, extraInfo);

    /// <summary>
    /// The duration stands at place 5, before the average, and the sample count at 10. The buckets
    /// are text: even if they hold JSON, they are written as a quoted string with escapes, which
    /// the reader has to parse once more.
    /// </summary>
    public static string PerformanceMetricAggregated2(
        long timeSeconds, int metricId, int contextId, float measurementDuration, float metricAverage, float metricVariance,
        float metricMin, float metricMax, int samplesCount, string? metricBuckets, string? extraInfo) =>
        OfInstallation(
            354404, timeSeconds, metricId, contextId, measurementDuration, metricAverage, metricVariance, metricMin, metricMax,
            samplesCount, metricBuckets, extraInfo);

    /// <summary>The same of several captures: each text is a JSON array with a value for each of them.</summary>
    public static string PerformanceMetricAggregatedOverTime2(
        long timeSeconds, int metricId, int contextId, string? metricAverage, string? metricVariance, string? metricMin, string? metricMax,
        string? samplesCount, float measurementDuration, string? metricBuckets, string? extraInfo) =>
        OfInstallation(
            354405, timeSeconds, metricId, contextId, measurementDuration, metricAverage, metricVariance, metricMin, metricMax,
            samplesCount, metricBuckets, extraInfo);

    /// <summary>
    /// The screen's DPI moves up to place 4, right after width and height, although it comes much
    /// later among the parameters. There is no time in this event, and the multithreading flag is
    /// written as true or false without quotes.
    /// </summary>
    public static string PerformanceMetricDeviceInfo(
        int resolutionWidth, int resolutionHeight, string? os, string? processorType, int processorFrequency, int processorCount,
        int systemMemorySize, string? deviceModel, float screenDPI, string? deviceType, int graphicsMemorySize, string? graphicsDeviceName,
        string? graphicsDeviceVersion, int graphicsShaderLevel, bool graphicsMultiThreaded, string? extraInfo) =>
        OfInstallation(
            354410, resolutionWidth, resolutionHeight, screenDPI, os, processorType, processorFrequency, processorCount, systemMemorySize,
            deviceModel, deviceType, graphicsMemorySize, graphicsDeviceName, graphicsDeviceVersion, graphicsShaderLevel,
            graphicsMultiThreaded, extraInfo);
}
