using Zell.Engine;

namespace Zell.Clankers.Tests;

/// <summary>An engine for which only its frames take time, so that a busy machine changes nothing for those who measure it.</summary>
internal sealed class SteppedRuntime : TimeProvider, IDisposable
{
    private readonly Runtime runtime;
    private long now;

    internal SteppedRuntime() => runtime = new Runtime(this);

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;

    public override long GetTimestamp() => now;

    public void Dispose() => runtime.Dispose();

    internal void RunFrame(float seconds)
    {
        now += TimeSpan.FromSeconds(seconds).Ticks;
        runtime.RunFrame(seconds);
    }
}
