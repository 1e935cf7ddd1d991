using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>What one client has been sent of every replicated entity, and which it has yet to learn are gone.</summary>
public sealed class HcNetEntityPriorityUpdateBuffer(int capacity)
{
    private readonly Dictionary<int, (Entity Entity, int Index)> elements = new(capacity);
    private readonly Queue<int> freeIndices = [];
    private HcNetEntityPriorityUpdateState[] priorityBuffer = new HcNetEntityPriorityUpdateState[capacity];
    private int nextIndex;

    /// <summary>How many entities it knows.</summary>
    public int Count => elements.Count;

    /// <summary>The entities that the client must still be told are gone.</summary>
    public HcNetDespawns Despawns { get; } = new();

    public ref HcNetEntityPriorityUpdateState this[int elementIndex] => ref priorityBuffer[elementIndex];

    /// <summary>The place of an entity. An id that now names another entity starts anew.</summary>
    public int GetOrCreateElementIndexForEntity(int netEntId, Entity entity)
    {
        var isKnown = elements.TryGetValue(netEntId, out var element);
        if (isKnown && element.Entity == entity)
        {
            return element.Index;
        }

        var index = isKnown ? element.Index : TakeIndex();
        elements[netEntId] = (entity, index);
        priorityBuffer[index] = new HcNetEntityPriorityUpdateState { relevance = 1 };
        return index;
    }

    /// <summary>Sets how much the client cares about an entity. One that it was never to be sent has yet to be known here.</summary>
    public void SetEntityRelevance(int netEntId, float relevance)
    {
        if (elements.TryGetValue(netEntId, out var element))
        {
            priorityBuffer[element.Index].relevance = relevance;
        }
    }

    /// <summary>Forgets an entity that is gone. If the client may know it, it will be told.</summary>
    public void RemoveEntityEntry(int netEntId)
    {
        if (elements.Remove(netEntId, out var element))
        {
            freeIndices.Enqueue(element.Index);
            if (priorityBuffer[element.Index].lastSentTick != 0)
            {
                Despawns.Add(netEntId);
            }
        }
    }

    public void Clear()
    {
        elements.Clear();
        freeIndices.Clear();
        nextIndex = 0;
        Despawns.Clear();
    }

    private int TakeIndex()
    {
        if (freeIndices.TryDequeue(out var index))
        {
            return index;
        }

        if (nextIndex == priorityBuffer.Length)
        {
            Array.Resize(ref priorityBuffer, Math.Max(4, nextIndex * 2));
        }

        return nextIndex++;
    }
}
