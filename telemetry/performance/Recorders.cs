using System.Diagnostics;

namespace Zell.Performance.PerformanceModule;

/// <summary>Milliseconds since the last call, by a clock of its own.</summary>
public sealed class RealFrameTimeRecorder : IMetricRecorder
{
    private long previous = Stopwatch.GetTimestamp();

    public float Update()
    {
        var now = Stopwatch.GetTimestamp();
        var elapsed = Stopwatch.GetElapsedTime(previous, now);
        previous = now;
        return (float)elapsed.TotalMilliseconds;
    }
}

/// <summary>Calls in a second, by the time since the last one.</summary>
public sealed class RealFpsRecorder : IMetricRecorder
{
    private readonly RealFrameTimeRecorder frameTime = new();

    public float Update() => 1000 / MathF.Max(frameTime.Update(), 0.001f);
}

/// <summary>Bytes of objects, with those that nobody needs any more.</summary>
public sealed class TotalMemoryRecorder : IMetricRecorder
{
    public float Update() => GC.GetTotalMemory(forceFullCollection: false);
}

/// <summary>Bytes that the program holds of the machine. Asking makes garbage, so it asks once a second.</summary>
public sealed class ReservedMemoryRecorder : IMetricRecorder
{
    private long asked;
    private float bytes;

    public float Update()
    {
        if (asked == 0 || Stopwatch.GetElapsedTime(asked).TotalSeconds >= 1)
        {
            (asked, bytes) = (Stopwatch.GetTimestamp(), Environment.WorkingSet);
        }

        return bytes;
    }
}
