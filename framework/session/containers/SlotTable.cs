namespace Zell.Halcyon.Session;

/// <summary>
/// Says where the elements of a slot map lie. A slot is a lasting number; the elements themselves lie side by side, so the last
/// one moves into the place of one that goes.
/// </summary>
internal sealed class SlotTable
{
    /// <summary>Of a taken slot the place of its element; of a free one the next free slot, or itself at the end.</summary>
    private int[] indices;

    /// <summary>The slot of the element at each place.</summary>
    private int[] erase;

    private int freeListHead;
    private int freeListTail;

    public SlotTable(int capacity)
    {
        indices = new int[Math.Max(1, capacity)];
        erase = new int[indices.Length];
        Clear();
    }

    public int Count { get; private set; }

    public int Capacity => indices.Length;

    public int this[int slot] => indices[slot];

    /// <summary>Takes a slot for an element at the end, which is place <see cref="Count"/> less 1 afterwards.</summary>
    public int Add()
    {
        if (freeListHead == freeListTail)
        {
            Grow();
        }

        var slot = freeListHead;
        freeListHead = indices[slot];
        indices[slot] = Count;
        erase[Count++] = slot;
        return slot;
    }

    /// <summary>Frees a slot. Its place is to be filled with the last element, which stood at <see cref="Count"/>.</summary>
    public int Remove(int slot)
    {
        var place = indices[slot];
        Count--;
        erase[place] = erase[Count];
        indices[erase[place]] = place;
        indices[slot] = slot;
        indices[freeListTail] = slot;
        freeListTail = slot;
        return place;
    }

    public void Clear()
    {
        for (var slot = 0; slot < indices.Length; slot++)
        {
            indices[slot] = slot + 1;
        }

        freeListHead = 0;
        freeListTail = indices.Length - 1;
        indices[freeListTail] = freeListTail;
        Count = 0;
    }

    /// <summary>One slot stays free as the end of the list of free ones, so more are needed while that one is left.</summary>
    private void Grow()
    {
        var added = indices.Length;
        Array.Resize(ref indices, added * 2);
        Array.Resize(ref erase, indices.Length);
        indices[freeListTail] = added;
        for (var slot = added; slot < indices.Length; slot++)
        {
            indices[slot] = slot + 1;
        }

        freeListTail = indices.Length - 1;
        indices[freeListTail] = freeListTail;
    }
}
