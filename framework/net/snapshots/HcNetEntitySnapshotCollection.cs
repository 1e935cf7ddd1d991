namespace Zell.Halcyon.Net;

/// <summary>The histories of the entities of one kind, by their network ids.</summary>
public sealed class HcNetEntitySnapshotCollection<TSnapshot>(int capacity) : HcNetSnapshotHistories<int, TSnapshot>(capacity)
    where TSnapshot : unmanaged, IHcNetSnapshot
{
    private uint[] latestReceivedTick = new uint[capacity];

    /// <summary>Begins the history of an entity that has none and returns its place.</summary>
    public int AddNetworkEntity(int netEntId) => Add(netEntId);

    /// <summary>The tick of the newest record that the server sent for a history.</summary>
    public uint GetLatestReceivedTick(int bufferIndex) => latestReceivedTick[bufferIndex];

    public void SetLatestReceivedTick(int bufferIndex, uint tick) => latestReceivedTick[bufferIndex] = tick;

    public bool RemoveNetworkEntity(int netEntId)
    {
        if (!Remove(netEntId, out var index))
        {
            return false;
        }

        latestReceivedTick[index] = 0;
        return true;
    }

    private protected override void Grow(int capacity)
    {
        base.Grow(capacity);
        Array.Resize(ref latestReceivedTick, capacity);
    }
}
