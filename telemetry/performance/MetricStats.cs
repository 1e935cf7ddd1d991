namespace Zell.Performance.PerformanceModule;

/// <summary>How a metric went of late: its moving average, and the least and the most of the last samples.</summary>
public sealed class MetricStats
{
    private const int RING_BUFFER_SIZE = 60;

    /// <summary>How much the newest sample counts in the moving average.</summary>
    private const float NewestShare = 0.1f;

    private readonly float[] history = new float[RING_BUFFER_SIZE];
    private int next;

    public float MovingAverage { get; private set; }

    /// <summary>0 until there are as many samples as it looks back on.</summary>
    public float MovingMin => history.Min();

    public float MovingMax => history.Max();

    public void Update(float sample)
    {
        MovingAverage = (NewestShare * sample) + ((1 - NewestShare) * MovingAverage);
        history[next] = sample;
        next = (next + 1) % history.Length;
    }
}
