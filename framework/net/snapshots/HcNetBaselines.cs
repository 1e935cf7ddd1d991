using System.Runtime.CompilerServices;
using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>
/// The older records on which a new one is built, the newest first: none of them, the newest alone, or what the newest three
/// foretell.
/// </summary>
public struct HcNetBaselines
{
    internal const int Most = 3;

    private Ticks ticks;
    private Indices indices;

    public int Count { get; private set; }

    internal void Add(uint tick, int snapshotIndex)
    {
        ticks[Count] = tick;
        indices[Count] = snapshotIndex;
        Count++;
    }

    /// <summary>Writes how far back each of them lies; 0 stands for none.</summary>
    internal readonly void Serialize(uint currentTick, ref BitWriter writer)
    {
        for (var index = 0; index < Most; index++)
        {
            writer.WritePackedUInt(index < Count ? currentTick - ticks[index] : 0);
        }
    }

    /// <summary>Reads them back and finds them in the entity's history. False when one that is needed is missing there.</summary>
    internal static bool TryDeserialize<TSnapshot>(
        uint currentTick, HcNetEntitySnapshotBuffer<TSnapshot> history, ref BitReader reader, out HcNetBaselines baselines)
        where TSnapshot : unmanaged, IHcNetSnapshot
    {
        baselines = default;
        for (var index = 0; index < Most; index++)
        {
            if (reader.ReadPackedUInt() is > 0 and var distance)
            {
                var tick = currentTick - distance;
                baselines.Add(tick, history.GetSnapshotIndexAtTick(tick));
            }
        }

        return baselines.Count == 0
            || (baselines.indices[0] >= 0 && (baselines.Count < Most || (baselines.indices[1] >= 0 && baselines.indices[2] >= 0)));
    }

    /// <summary>The record against which the new one is written. Without any baseline it is all zeros.</summary>
    internal readonly TSnapshot GetBase<TSnapshot>(HcNetEntitySnapshotBuffer<TSnapshot> history, uint currentTick)
        where TSnapshot : unmanaged, IHcNetEntitySnapshotData => Count switch
        {
            0 => default,
            Most => HcNetSnapshotCodec.PredictDelta(
                currentTick, history.GetSnapshot(indices[0]), history.GetSnapshot(indices[1]), history.GetSnapshot(indices[2])),
            _ => history.GetSnapshot(indices[0]),
        };

    [InlineArray(Most)]
    private struct Ticks
    {
        private uint first;
    }

    [InlineArray(Most)]
    private struct Indices
    {
        private int first;
    }
}
