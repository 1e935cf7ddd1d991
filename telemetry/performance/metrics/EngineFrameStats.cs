using System.Runtime.CompilerServices;

namespace Zell.Performance.PerformanceModule;

/// <summary>What phones tell of their last frame: durations (Dt) in nanoseconds, and counts.</summary>
public enum StatId
{
    FixedBehaviourManagerDt = 0,
    FixedPhysicsManagerDt = 1,
    DynamicBehaviourManagerDt = 2,
    StepRoutinesDt = 3,
    SkinMeshUpdateDt = 4,
    AnimationUpdateDt = 5,
    RenderDt = 6,
    CullingDt = 7,
    ClearDt = 8,
    FixedUpdateCount = 9,
    BatchCount = 10,
    DrawCallTime = 11,
    DrawCallCount = 12,
    TriCount = 13,
    VertCount = 14,
    DynamicBatchDt = 15,
    DynamicBatchCount = 16,
    DynamicBatchedDrawCallCount = 17,
    DynamicBatchedTris = 18,
    DynamicBatchedVerts = 19,
    StaticBatchCount = 20,
    StaticBatchedDrawCallCount = 21,
    StaticBatchedTris = 22,
    StaticBatchedVerts = 23,
}

[InlineArray(Count)]
public struct EngineFrameStats
{
    public const int Count = 24;

    private ulong first;
}

/// <summary>Holds what the system tells of the last frame. Only phones do, so it stays empty elsewhere.</summary>
public sealed class EngineAppControllerInterceptor
{
    private EngineFrameStats lastFrameStats;

    /// <summary>Milliseconds.</summary>
    public float lastPlayerCpuTime => 0;

    /// <exception cref="ArgumentOutOfRangeException">There is no such figure.</exception>
    public float this[StatId statId] => statId is >= 0 and < (StatId)EngineFrameStats.Count
        ? lastFrameStats[(int)statId]
        : throw new ArgumentOutOfRangeException(nameof(statId));

    /// <summary>Asks the system, which tells nothing here.</summary>
    public void Refresh() => lastFrameStats = default;
}

public sealed class PlayerCpuTimeRecorder(EngineAppControllerInterceptor interceptor) : IMetricRecorder
{
    public float Update() => interceptor.lastPlayerCpuTime;
}

public sealed class FrameStatsRecorder(StatId statId, EngineAppControllerInterceptor interceptor) : IMetricRecorder
{
    public float Update() => interceptor[statId];
}

/// <summary>How many draws were spared by drawing several things at once.</summary>
public sealed class SavedByBatching(EngineAppControllerInterceptor interceptor) : IMetricRecorder
{
    public float Update() =>
        interceptor[StatId.DynamicBatchedDrawCallCount] + interceptor[StatId.StaticBatchedDrawCallCount]
        - interceptor[StatId.DynamicBatchCount] - interceptor[StatId.StaticBatchCount];
}
