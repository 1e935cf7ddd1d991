namespace Zell.Halcyon.Net;

/// <summary>The latest snapshots of one thing, in no particular order.</summary>
public readonly ref struct HcNetEntitySnapshotBuffer<TSnapshot> where TSnapshot : unmanaged, IHcNetSnapshot
{
    public const int MaxSnapshots = 42;

    private readonly Span<TSnapshot> slots;
    private readonly ref int length;

    internal HcNetEntitySnapshotBuffer(Span<TSnapshot> slots, ref int length)
    {
        this.slots = slots;
        this.length = ref length;
    }

    public int Length => length;

    public ReadOnlySpan<TSnapshot> Snapshots => slots[..length];

    public ref readonly TSnapshot GetSnapshot(int index) => ref Snapshots[index];

    /// <summary>The place of the snapshot of exactly this tick, or -1.</summary>
    public int GetSnapshotIndexAtTick(uint tick)
    {
        for (var index = 0; index < length; index++)
        {
            if (slots[index].Tick == tick)
            {
                return index;
            }
        }

        return -1;
    }

    public bool HasSnapshotAtTick(uint tick) => GetSnapshotIndexAtTick(tick) >= 0;

    public bool GetSnapshotAtTick(uint tick, out TSnapshot snapshot)
    {
        var index = GetSnapshotIndexAtTick(tick);
        snapshot = index < 0 ? default : slots[index];
        return index >= 0;
    }

    /// <summary>The newest snapshot that is not after the tick.</summary>
    public bool GetSnapshotAtTickOrLatest(uint tick, out TSnapshot snapshot)
    {
        snapshot = default;
        foreach (ref readonly var stored in Snapshots)
        {
            if (stored.Tick <= tick && stored.Tick >= snapshot.Tick)
            {
                snapshot = stored;
            }
        }

        return snapshot.Tick != 0;
    }

    /// <summary>Keeps a snapshot: in the place of the one of the same tick, else in a new place, else in that of the oldest.</summary>
    public void AddSnapshotData(in TSnapshot snapshot)
    {
        var oldest = 0;
        for (var index = 0; index < length; index++)
        {
            if (slots[index].Tick == snapshot.Tick)
            {
                slots[index] = snapshot;
                return;
            }

            if (slots[index].Tick <= slots[oldest].Tick)
            {
                oldest = index;
            }
        }

        slots[length < MaxSnapshots ? length++ : oldest] = snapshot;
    }

    public void RemoveAllSnapshotsWithTicksHigherThan(uint tick)
    {
        for (var index = length - 1; index >= 0; index--)
        {
            if (slots[index].Tick > tick)
            {
                slots[index] = slots[--length];
            }
        }
    }

    /// <summary>Finds the snapshots that a client can have of this entity.</summary>
    /// <param name="clientLastRecvTick">The newest snapshot that the client has.</param>
    /// <param name="lastSentTick">The newest snapshot in which the client was sent this entity.</param>
    /// <param name="sendHistoryMask">Flag k: also in that of k ticks before.</param>
    public HcSnapshotMaskMapping BuildSnapshotMaskMapping(uint clientLastRecvTick, uint lastSentTick, HcNetBitFlags8 sendHistoryMask)
    {
        var mapping = new HcSnapshotMaskMapping();
        for (var index = 0; index < length; index++)
        {
            var age = unchecked((int)(clientLastRecvTick - slots[index].Tick));
            var sentAge = unchecked((int)(lastSentTick - slots[index].Tick));
            if (age is >= 0 and < 8 && sentAge is >= 0 and < 8 && sendHistoryMask[sentAge])
            {
                mapping.mask[age] = true;
                mapping.snapshotIndices[age] = index;
            }
        }

        return mapping;
    }
}
