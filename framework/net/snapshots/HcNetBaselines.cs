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

    /// <summary>Whether they tell how things change.</summary>
    internal readonly bool ShowTrend => Count == Most;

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

    /// <summary>What the new record is built on; all zeros without any. False when a record that is needed is missing.</summary>
    internal readonly bool TryGetBasis<TSnapshot>(
        HcNetEntitySnapshotBuffer<TSnapshot> history, uint currentTick, out HcNetBasis<TSnapshot> basis)
        where TSnapshot : unmanaged, IHcNetEntitySnapshotData
    {
        basis = default;
        if (Count == 0)
        {
            return true;
        }

        if (!history.GetSnapshotAtTick(currentTick - (uint)distances[0], out basis.Newest))
        {
            return false;
        }

        basis.Foretold = basis.Newest;
        if (!ShowTrend)
        {
            return true;
        }

        if (!history.GetSnapshotAtTick(currentTick - (uint)distances[1], out var older)
            || !history.GetSnapshotAtTick(currentTick - (uint)distances[2], out var oldest))
        {
            return false;
        }

        basis.Older = older;
        basis.Foretold = HcNetSnapshotCodec.PredictDelta(currentTick, basis.Newest, older, oldest);
        return true;
    }

    [InlineArray(Most)]
    private struct Distances
    {
        private int first;
    }
}
