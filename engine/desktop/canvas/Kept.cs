namespace Zell.Engine.Desktop;

/// <summary>Keeps what was made for a frame while it is used in later ones, and lets go of it some seconds after.</summary>
internal sealed class Kept<TKey, TValue> : IDisposable
    where TKey : notnull
    where TValue : class, IDisposable
{
    private const int KeepFrames = 240;

    private readonly Dictionary<TKey, Entry> entries = [];
    private int frame;

    private sealed class Entry(TValue value)
    {
        public TValue Value { get; } = value;

        public int LastUsed { get; set; }
    }

    public TValue? Find(in TKey key)
    {
        if (!entries.TryGetValue(key, out var entry))
        {
            return null;
        }

        entry.LastUsed = frame;
        return entry.Value;
    }

    /// <summary>Takes the place of what the key had before.</summary>
    public TValue Add(in TKey key, TValue value)
    {
        if (entries.Remove(key, out var old))
        {
            old.Value.Dispose();
        }

        entries.Add(key, new Entry(value) { LastUsed = frame });
        return value;
    }

    public void EndFrame()
    {
        if (++frame % KeepFrames != 0)
        {
            return;
        }

        foreach (var (key, entry) in entries)
        {
            if (frame - entry.LastUsed >= KeepFrames)
            {
                entry.Value.Dispose();
                entries.Remove(key);
            }
        }
    }

    public void Dispose()
    {
        foreach (var entry in entries.Values)
        {
            entry.Value.Dispose();
        }

        entries.Clear();
    }
}
