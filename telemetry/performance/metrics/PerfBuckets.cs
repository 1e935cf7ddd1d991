namespace Zell.Performance.PerformanceModule;

/// <summary>Counts how many samples fell between which limits. A sample on a limit counts as below it.</summary>
public sealed class PerfBuckets(float[] bucketConfig)
{
    private readonly int[] buckets = new int[bucketConfig.Length + 1];
    private int totalSamples;

    public void UpdateBuckets(float sample)
    {
        buckets[GetBucketIndex(sample)]++;
        totalSamples++;
    }

    public int GetBucketIndex(float sample)
    {
        var index = 0;
        while (index < bucketConfig.Length && sample > bucketConfig[index])
        {
            index++;
        }

        return index;
    }

    /// <summary>The share of all samples.</summary>
    public float GetBucketValue(int index) => (float)buckets[index] / totalSamples;

    public void Reset()
    {
        Array.Clear(buckets);
        totalSamples = 0;
    }

    internal float[] GetPercentages()
    {
        var percentages = new float[buckets.Length];
        for (var index = 0; index < percentages.Length; index++)
        {
            percentages[index] = GetBucketValue(index) * 100;
        }

        return percentages;
    }
}
