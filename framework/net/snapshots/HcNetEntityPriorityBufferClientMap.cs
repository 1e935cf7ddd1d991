using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>The priority buffers of all clients of a server.</summary>
public sealed class HcNetEntityPriorityBufferClientMap(int maxClientCapacity, int entityCapacity)
{
    private readonly Dictionary<Entity, HcNetEntityPriorityUpdateBuffer> buffers = new(maxClientCapacity);
    private readonly Stack<HcNetEntityPriorityUpdateBuffer> unused =
        new(Enumerable.Range(0, maxClientCapacity).Select(_ => new HcNetEntityPriorityUpdateBuffer(entityCapacity)));

    public HcNetEntityPriorityUpdateBuffer GetOrCreateBufferForEntity(Entity connectionEntity)
    {
        if (!buffers.TryGetValue(connectionEntity, out var buffer))
        {
            buffer = unused.TryPop(out var free) ? free : new HcNetEntityPriorityUpdateBuffer(entityCapacity);
            buffers.Add(connectionEntity, buffer);
        }

        return buffer;
    }

    /// <summary>Gives back the buffer of a connection that is gone.</summary>
    public void RemoveBufferForEntity(Entity connectionEntity)
    {
        if (buffers.Remove(connectionEntity, out var buffer))
        {
            buffer.Clear();
            unused.Push(buffer);
        }
    }

    /// <summary>Forgets a replicated entity for every client.</summary>
    public void RemoveEntityEntry(int netEntId)
    {
        foreach (var buffer in buffers.Values)
        {
            buffer.RemoveEntityEntry(netEntId);
        }
    }
}
