namespace Zell.Performance.PerformanceModule;

/// <summary>A thing that is measured, with how it went.</summary>
public sealed class PerformanceMetric
{
    private readonly IMetricRecorder recorder;

    /// <param name="name">As it is shown, with its unit.</param>
    /// <param name="recorder">Measures it.</param>
    /// <param name="conversionFactor">From what is measured to what is shown.</param>
    /// <param name="hasGraph">Whether the last samples are kept.</param>
    /// <param name="bucketConfig">Limits, in ascending order: how many samples lie between them is counted.</param>
    public PerformanceMetric(
        string name, IMetricRecorder recorder, float conversionFactor = 1, bool hasGraph = false, float[]? bucketConfig = null)
    {
        (Name, this.recorder, ConversionFactor, HasGraph, BucketConfig) = (name, recorder, conversionFactor, hasGraph, bucketConfig);
        Stats = new MetricStats(this);
    }

    public string Name { get; }

    public float ConversionFactor { get; }

    public float[]? BucketConfig { get; }

    public bool HasGraph { get; }

    public MetricStats Stats { get; }

    /// <summary>Measures in any case, as some recorders need every frame.</summary>
    public void Update(bool dontRecordData = false)
    {
        var sample = recorder.Update();
        if (!dontRecordData)
        {
            Stats.Update(sample);
        }
    }

    /// <summary>The same metric without any samples.</summary>
    public PerformanceMetric Clone(bool hasGraph) => new(Name, recorder.Clone(), ConversionFactor, hasGraph, BucketConfig);
}
