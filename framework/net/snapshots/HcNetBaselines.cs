using System.Runtime.CompilerServices;

namespace Zell.Halcyon.Net;

/// <summary>
/// The older records on which a new one is built, the newest first: none of them, the newest alone, or what the newest three
/// foretell. On the wire they are distances from the new record's tick, and 0 stands for none.
/// </summary>
internal struct HcNetBaselines
{
    internal const int Most = 3;

    private Distances distances;

    internal int Count { readonly get; private set; }

    internal readonly int this[int index] => distances[index];

    internal readonly bool AreThoseOf(in HcNetBaselines other) =>
        this[0] == other[0] && this[1] == other[1] && this[2] == other[2];

    internal void Add(int distance)
    {
        if (distance > 0 && Count < Most)
        {
            distances[Count++] = distance;
        }
    }

    /// <summary>The record against which the new one is written; all zeros without any. False when one that is needed is missing.</summary>
    internal readonly bool TryGetBase<TSnapshot>(HcNetEntitySnapshotBuffer<TSnapshot> history, uint currentTick, out TSnapshot baseline)
        where TSnapshot : unmanaged, IHcNetEntitySnapshotData
    {
        baseline = default;
        if (Count == 0)
        {
            return true;
        }

        if (!history.GetSnapshotAtTick(currentTick - (uint)distances[0], out baseline))
        {
            return false;
        }

        if (Count < Most)
        {
            return true;
        }

        if (!history.GetSnapshotAtTick(currentTick - (uint)distances[1], out var older)
            || !history.GetSnapshotAtTick(currentTick - (uint)distances[2], out var oldest))
        {
            return false;
        }

        baseline = HcNetSnapshotCodec.PredictDelta(currentTick, baseline, older, oldest);
        return true;
    }

    [InlineArray(Most)]
    private struct Distances
    {
        private int first;
    }
}
