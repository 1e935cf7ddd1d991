namespace Zell.Halcyon.Net;

/// <summary>The short histories of many things, each found by its key. All lie in the same arrays, which grow when they must.</summary>
public abstract class HcNetSnapshotHistories<TKey, TSnapshot>
    where TKey : struct
    where TSnapshot : unmanaged, IHcNetSnapshot
{
    private const int PerHistory = HcNetEntitySnapshotBuffer<TSnapshot>.MaxSnapshots;

    private readonly Dictionary<TKey, int> indices;
    private readonly Queue<int> freeIndices = [];
    private uint[] ticks;
    private TSnapshot[] snapshots;
    private int[] lengths;
    private int nextIndex;

    private protected HcNetSnapshotHistories(int capacity)
    {
        indices = new Dictionary<TKey, int>(capacity);
        ticks = new uint[capacity * PerHistory];
        snapshots = new TSnapshot[capacity * PerHistory];
        lengths = new int[capacity];
    }

    /// <summary>How many things have a history.</summary>
    public int Count => indices.Count;

    /// <summary>The history at an index. The view is good until the next history is added.</summary>
    public HcNetEntitySnapshotBuffer<TSnapshot> GetBuffer(int bufferIndex) => new(
        ticks.AsSpan(bufferIndex * PerHistory, PerHistory),
        snapshots.AsSpan(bufferIndex * PerHistory, PerHistory),
        ref lengths[bufferIndex]);

    public HcNetEntitySnapshotBuffer<TSnapshot> GetOrAddSnapshotBuffer(TKey key, out int bufferIndex)
    {
        if (!indices.TryGetValue(key, out bufferIndex))
        {
            bufferIndex = Add(key);
        }

        return GetBuffer(bufferIndex);
    }

    /// <summary>Finds the place of a history.</summary>
    public bool TryGetBufferIndex(TKey key, out int bufferIndex) => indices.TryGetValue(key, out bufferIndex);

    public bool TryGetSnapshotBuffer(TKey key, out HcNetEntitySnapshotBuffer<TSnapshot> buffer)
    {
        var isKnown = indices.TryGetValue(key, out var index);
        buffer = isKnown ? GetBuffer(index) : default;
        return isKnown;
    }

    /// <summary>Begins an empty history for a key that has none. The place freed longest ago is used first.</summary>
    private protected int Add(TKey key)
    {
        if (!freeIndices.TryDequeue(out var index))
        {
            index = nextIndex++;
            if (index == lengths.Length)
            {
                Grow(Math.Max(4, index * 2));
            }
        }

        indices.Add(key, index);
        return index;
    }

    private protected bool Remove(TKey key, out int bufferIndex)
    {
        if (!indices.Remove(key, out bufferIndex))
        {
            return false;
        }

        lengths[bufferIndex] = 0;
        freeIndices.Enqueue(bufferIndex);
        return true;
    }

    private protected virtual void Grow(int capacity)
    {
        Array.Resize(ref ticks, capacity * PerHistory);
        Array.Resize(ref snapshots, capacity * PerHistory);
        Array.Resize(ref lengths, capacity);
    }
}
