namespace Zell.Performance.PerformanceModule;

/// <summary>How a metric went since it was last reset, in the unit in which it is shown.</summary>
public sealed class MetricStats
{
    private const int RING_BUFFER_SIZE = 60;

    /// <summary>How much the newest sample counts in the moving average.</summary>
    private const float NewestShare = 0.1f;

    private readonly PerformanceMetric metric;
    private readonly float[]? history;
    private readonly float[]? linearizedHistory;
    private int historyRingBufStart;
    private int historyRingBufLength;
    private float mavg;
    private float max;
    private float min;
    private int sampleCount;

    // A long match has thousands of samples, whose squares a float would soon round away.
    private double totalAmount;
    private double totalAmountOfSquares;

    internal MetricStats(PerformanceMetric metric)
    {
        this.metric = metric;
        (history, linearizedHistory) = metric.HasGraph ? (new float[RING_BUFFER_SIZE], new float[RING_BUFFER_SIZE]) : (null, null);
        Buckets = metric.BucketConfig is { } limits ? new PerfBuckets(limits) : null;
        Reset();
    }

    public PerfBuckets? Buckets { get; }

    private float Factor => metric.ConversionFactor;

    public void Update(float sample)
    {
        sampleCount++;
        mavg = (NewestShare * sample) + ((1 - NewestShare) * mavg);
        (max, min) = (MathF.Max(max, sample), MathF.Min(min, sample));
        totalAmount += sample;
        totalAmountOfSquares += (double)sample * sample;
        if (history is not null)
        {
            history[historyRingBufStart] = sample;
            historyRingBufStart = (historyRingBufStart + 1) % RING_BUFFER_SIZE;
            historyRingBufLength = Math.Min(historyRingBufLength + 1, RING_BUFFER_SIZE);
        }

        Buckets?.UpdateBuckets(sample);
    }

    public void Reset()
    {
        (mavg, max, min, sampleCount, totalAmount, totalAmountOfSquares) = (0, 0, float.MaxValue, 0, 0, 0);
        (historyRingBufStart, historyRingBufLength) = (0, 0);
        Array.Clear(history ?? []);
        Array.Clear(linearizedHistory ?? []);
        Buckets?.Reset();
    }

    /// <summary>Not a number without any samples.</summary>
    public float GetAvg() => (float)(totalAmount / sampleCount * Factor);

    public float GetMavg() => mavg * Factor;

    public float GetMin() => sampleCount == 0 ? 0 : min * Factor;

    public float GetMax() => max * Factor;

    public float GetVariance()
    {
        var average = totalAmount / sampleCount;
        return (float)((double)Factor * Factor * ((totalAmountOfSquares / sampleCount) - (average * average)));
    }

    public int GetSampleCount() => sampleCount;

    public bool HasBuckets() => Buckets is not null;

    public bool HasGraph() => history is not null;

    public float GetMovingMax() => history is null ? GetMax() : MathF.Max(0, history.AsSpan().Max()) * Factor;

    /// <summary>0 until there are as many samples as the history keeps.</summary>
    public float GetMovingMin() => history is null ? GetMin() : history.AsSpan().Min() * Factor;

    /// <summary>The last samples, oldest first. The array is the same at each call.</summary>
    public float[] GetHistory()
    {
        if (history is null || linearizedHistory is null)
        {
            return [];
        }

        var first = historyRingBufStart - historyRingBufLength + RING_BUFFER_SIZE;
        for (var i = 0; i < historyRingBufLength; i++)
        {
            linearizedHistory[i] = history[(first + i) % RING_BUFFER_SIZE] * Factor;
        }

        return linearizedHistory;
    }

    public StatsSnapshot TakeSnapShot() =>
        new(GetAvg(), GetVariance(), GetMax(), GetMin(), sampleCount, Buckets?.GetPercentages());
}

/// <summary>How a metric went in a stretch of time.</summary>
/// <param name="avg">Not a number without any samples, like the variance.</param>
/// <param name="variance">Of the samples themselves.</param>
/// <param name="max">The largest sample.</param>
/// <param name="min">The smallest one; 0 if there was none.</param>
/// <param name="samplesCount">How many there were.</param>
/// <param name="buckets">Percentages of the samples that fell between the limits, if the metric has any.</param>
public readonly record struct StatsSnapshot(float avg, float variance, float max, float min, int samplesCount, float[]? buckets);
