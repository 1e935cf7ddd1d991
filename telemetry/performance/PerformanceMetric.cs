namespace Zell.Performance.PerformanceModule;

/// <summary>A thing that is measured, with how it went.</summary>
/// <param name="name">With its unit, as it is shown.</param>
/// <param name="recorder">Measures it.</param>
/// <param name="conversionFactor">From what is measured to what is shown.</param>
public sealed class PerformanceMetric(string name, IMetricRecorder recorder, float conversionFactor = 1)
{
    public string Name { get; } = name;

    public MetricStats Stats { get; } = new();

    /// <summary>Takes the sample of this frame, and gives it. The first one has no frame before it, so it isn't recorded.</summary>
    public float Update(bool dontRecordData)
    {
        var sample = recorder.Update() * conversionFactor;
        if (!dontRecordData)
        {
            Stats.Update(sample);
        }

        return sample;
    }
}
