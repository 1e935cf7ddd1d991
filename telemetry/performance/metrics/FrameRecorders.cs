using System.Diagnostics;
using Zell.Engine;
using Zell.Engine.Diagnostics;

namespace Zell.Performance.PerformanceModule;

/// <summary>Frames a second by the engine's clock.</summary>
public sealed class DeltaTimeBasedFpsRecorder : IMetricRecorder
{
    public float Update() => 1 / Runtime.Current.Time.RealDeltaTime;
}

/// <summary>Milliseconds of a frame by the engine's clock.</summary>
public sealed class DeltaTimeRecorder : IMetricRecorder
{
    public float Update() => Runtime.Current.Time.RealDeltaTime * 1000;
}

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

    public IMetricRecorder Clone() => new RealFrameTimeRecorder();
}

/// <summary>Calls in a second, by the time since the last one.</summary>
public sealed class RealFpsRecorder : IMetricRecorder
{
    private readonly RealFrameTimeRecorder frameTime = new();

    public float Update() => 1000 / MathF.Max(frameTime.Update(), 0.001f);

    public IMetricRecorder Clone() => new RealFpsRecorder();
}

/// <summary>Milliseconds that the processor needed for the last frame that was drawn.</summary>
public sealed class FrameTimingManagerCpuFrameTimeRecorder : IMetricRecorder
{
    public float Update() => Runtime.Current.Timing.CpuTime;
}

/// <summary>Milliseconds that the graphics card needed for it.</summary>
public sealed class GpuTimingRecorder : IMetricRecorder
{
    public float Update() => Runtime.Current.Timing.GpuTime;
}

/// <summary>Nanoseconds that a part of the frame took; 0 while nobody measures such a part.</summary>
public sealed class EngineSamplerRecorder(string samplerName) : IMetricRecorder
{
    private FrameSection? section;

    public float Update()
    {
        section ??= Runtime.Current.Sections.Find(samplerName);
        return section?.ElapsedNanoseconds ?? 0;
    }

    // Each engine has sections of its own.
    public IMetricRecorder Clone() => new EngineSamplerRecorder(samplerName);
}
