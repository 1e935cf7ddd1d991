using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>What each client of a server has been sent.</summary>
public sealed class HcNetEntityPriorityBufferClientMap(int maxClientCapacity, int entityCapacity)
{
    private readonly Dictionary<Entity, HcNetEntityPriorityUpdateBuffer> buffers = new(maxClientCapacity);
    private readonly Stack<HcNetEntityPriorityUpdateBuffer> unused =
        new(Enumerable.Range(0, maxClientCapacity).Select(_ => new HcNetEntityPriorityUpdateBuffer(entityCapacity)));

    // Whoever joins later loads the whole level and must learn what has gone from it since.
    private readonly List<int> goneFromLevel = [];

    public HcNetEntityPriorityUpdateBuffer GetOrCreateBufferForEntity(Entity connectionEntity)
    {
        if (buffers.TryGetValue(connectionEntity, out var buffer))
        {
            return buffer;
        }

        buffer = unused.TryPop(out var free) ? free : new HcNetEntityPriorityUpdateBuffer(entityCapacity);
        buffers.Add(connectionEntity, buffer);
        foreach (var netEntId in goneFromLevel)
        {
            buffer.Despawns.Add(netEntId);
        }

        return buffer;
    }

    /// <summary>Gives back the buffers of connections that are gone.</summary>
    public void RemoveClosedConnections(EntityManager entities)
    {
        foreach (var (connection, buffer) in buffers)
        {
            if (!entities.Has<HcNetConnectionComponent>(connection))
            {
                buffers.Remove(connection);
                buffer.Clear();
                unused.Push(buffer);
            }
        }
    }

    /// <summary>Forgets a replicated entity that is gone, and has all clients told that may have it.</summary>
    /// <param name="netEntId">Its id.</param>
    /// <param name="wasInLevel">Whether every client has it with the level, sent or not.</param>
    public void RemoveEntityEntry(int netEntId, bool wasInLevel)
    {
        foreach (var buffer in buffers.Values)
        {
            buffer.RemoveEntityEntry(netEntId);
            if (wasInLevel)
            {
                buffer.Despawns.Add(netEntId);
            }
        }

        if (wasInLevel)
        {
            goneFromLevel.Add(netEntId);
        }
    }

    /// <summary>Whether some client may still take the id for the entity that had it.</summary>
    public bool IsKnownToAnyClient(int netEntId)
    {
        foreach (var buffer in buffers.Values)
        {
            if (buffer.Despawns.Contains(netEntId))
            {
                return true;
            }
        }

        return false;
    }
}
