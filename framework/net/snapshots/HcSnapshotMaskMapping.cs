using System.Runtime.CompilerServices;

namespace Zell.Halcyon.Net;

/// <summary>Which of a client's latest ticks an entity's history holds, and where. Flag k is the tick k before the client's last.</summary>
public struct HcSnapshotMaskMapping
{
    internal HcNetBitFlags8 mask;
    internal Indices snapshotIndices;

    [InlineArray(8)]
    internal struct Indices
    {
        private int first;
    }
}

/// <summary>The older records that a record is built on: none, the newest one, or what the newest three foretell.</summary>
/// <param name="Count">How many were found, 0 to 3. The first is the newest.</param>
public readonly record struct HcNetBaselines(int Count, HcNetBaseline First, HcNetBaseline Second, HcNetBaseline Third);

/// <param name="Tick">The tick of the record.</param>
/// <param name="SnapshotIndex">Its place in the entity's history.</param>
public readonly record struct HcNetBaseline(uint Tick, int SnapshotIndex);
