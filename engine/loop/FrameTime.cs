namespace Zell.Engine.Loop;

/// <summary>The clock of the frame loop, in game seconds unless a name says otherwise.</summary>
/// <param name="clock">Tells the real time.</param>
public sealed class FrameTime(TimeProvider clock)
{
    private readonly long started = clock.GetTimestamp();

    /// <summary>Simulated seconds between two fixed steps. Each session reads it once, when it starts.</summary>
    public float FixedDeltaTime { get; set; } = 1f / 30f;

    /// <summary>Game seconds that pass in one real second.</summary>
    public float TimeScale { get; set; } = 1f;

    /// <summary>Game seconds since the previous frame.</summary>
    public float DeltaTime { get; private set; }

    /// <summary>Real seconds since the previous frame, for what goes on while the game stands still.</summary>
    public float RealDeltaTime { get; private set; }

    /// <summary>Game seconds since the engine started.</summary>
    public double Now { get; private set; }

    /// <summary>The number of this frame; the first is 1.</summary>
    public int FrameCount { get; private set; }

    /// <summary>Real seconds since the engine started.</summary>
    public double RealTimeSinceStart => clock.GetElapsedTime(started).TotalSeconds;

    internal void Advance(float realDelta)
    {
        RealDeltaTime = realDelta;
        DeltaTime = realDelta * TimeScale;
        Now += DeltaTime;
        FrameCount++;
    }
}
