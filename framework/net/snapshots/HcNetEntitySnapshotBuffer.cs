namespace Zell.Halcyon.Net;

/// <summary>The latest snapshots of one thing, in no particular order.</summary>
public readonly ref struct HcNetEntitySnapshotBuffer<TSnapshot> where TSnapshot : unmanaged, IHcNetSnapshot
{
    public const int MaxSnapshots = 42;

    // The ticks lie apart from the snapshots, so that looking for one reads a few bytes only.
    private readonly Span<uint> ticks;
    private readonly Span<TSnapshot> snapshots;
    private readonly ref int length;

    internal HcNetEntitySnapshotBuffer(Span<uint> ticks, Span<TSnapshot> snapshots, ref int length)
    {
        this.ticks = ticks;
        this.snapshots = snapshots;
        this.length = ref length;
    }

    public int Length => length;

    public ref readonly TSnapshot GetSnapshot(int index) => ref snapshots[..length][index];

    /// <summary>The place of the snapshot of exactly this tick, or -1.</summary>
    public int GetSnapshotIndexAtTick(uint tick) => ticks[..length].IndexOf(tick);

    public bool HasSnapshotAtTick(uint tick) => GetSnapshotIndexAtTick(tick) >= 0;

    public bool GetSnapshotAtTick(uint tick, out TSnapshot snapshot)
    {
        var index = GetSnapshotIndexAtTick(tick);
        snapshot = index < 0 ? default : snapshots[index];
        return index >= 0;
    }

    /// <summary>The newest snapshot that is not after the tick.</summary>
    public bool GetSnapshotAtTickOrLatest(uint tick, out TSnapshot snapshot)
    {
        var latest = 0u;
        foreach (var stored in ticks[..length])
        {
            latest = stored <= tick && stored > latest ? stored : latest;
        }

        return GetSnapshotAtTick(latest, out snapshot);
    }

    /// <summary>Keeps a snapshot: in the place of the one of the same tick, else in a new place, else in that of the oldest.</summary>
    public void AddSnapshotData(in TSnapshot snapshot)
    {
        var index = GetSnapshotIndexAtTick(snapshot.Tick);
        if (index < 0)
        {
            index = length < MaxSnapshots ? length++ : FindOldest();
        }

        ticks[index] = snapshot.Tick;
        snapshots[index] = snapshot;
    }

    public void RemoveAllSnapshotsWithTicksHigherThan(uint tick)
    {
        for (var index = length - 1; index >= 0; index--)
        {
            if (ticks[index] > tick)
            {
                length--;
                ticks[index] = ticks[length];
                snapshots[index] = snapshots[length];
            }
        }
    }

    private int FindOldest()
    {
        var oldest = 0;
        for (var index = 1; index < length; index++)
        {
            oldest = ticks[index] < ticks[oldest] ? index : oldest;
        }

        return oldest;
    }
}
