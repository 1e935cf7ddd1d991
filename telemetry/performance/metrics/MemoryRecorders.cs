using Zell.Engine.Diagnostics;

namespace Zell.Performance.PerformanceModule;

/// <summary>Bytes of objects, with those that nobody needs any more.</summary>
public sealed class TotalMemoryRecorder : IMetricRecorder
{
    public float Update() => GC.GetTotalMemory(forceFullCollection: false);
}

/// <summary>Bytes that the program holds of the machine.</summary>
public sealed class ReservedMemoryRecorder : IMetricRecorder
{
    public float Update() => MemoryUse.WorkingSet;
}

/// <summary>Bytes that are kept for objects to come.</summary>
public sealed class UnusedMemoryRecorder : IMetricRecorder
{
    public float Update() => Math.Max(0, MemoryUse.Committed - GC.GetTotalMemory(forceFullCollection: false));
}
