namespace Zell.Performance.PerformanceModule;

/// <summary>How one metric went in each stretch of a measurement, oldest first.</summary>
public sealed class MetricCapture(PerformanceMetric metric)
{
    public string metricName { get; } = metric.Name;

    public float[]? bucketConfig { get; } = metric.BucketConfig;

    public List<StatsSnapshot> captures { get; } = [];
}

/// <summary>Collects the snapshots of several metrics.</summary>
public sealed class CaptureResultsHelper(IReadOnlyList<PerformanceMetric> metricList)
{
    public List<MetricCapture> metricsCaptures { get; } = [.. metricList.Select(metric => new MetricCapture(metric))];

    public void TakeMetricsSnapshots()
    {
        for (var i = 0; i < metricList.Count; i++)
        {
            metricsCaptures[i].captures.Add(metricList[i].Stats.TakeSnapShot());
        }
    }
}
