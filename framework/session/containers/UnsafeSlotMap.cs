namespace Zell.Halcyon.Session;

/// <summary>
/// Keeps elements side by side and gives each a slot, a number under which it is found while others come and go. Freed slots are
/// used again, so nobody may keep the slot of an element that he removed.
/// </summary>
public sealed class UnsafeSlotMap<T>(int capacity)
{
    private readonly SlotTable slots = new(capacity);
    private T[] data = new T[capacity];

    public int Count => slots.Count;

    /// <summary>All elements. Their order changes when one is removed.</summary>
    public Span<T> Data => data.AsSpan(0, Count);

    public int Add(in T value)
    {
        var slot = slots.Add();
        SlotData.Put(ref data, Count - 1, value);
        return slot;
    }

    public void Remove(int slot) => SlotData.MoveLast(data, slots.Remove(slot), Count);

    public void Set(int slot, in T value) => data[slots[slot]] = value;

    public T Get(int slot) => data[slots[slot]];

    public void Clear()
    {
        Data.Clear();
        slots.Clear();
    }
}

/// <summary>Elements of two parts, whose first and second parts lie side by side each; see <see cref="UnsafeSlotMap{T}"/>.</summary>
public sealed class UnsafeSlotMap<T1, T2>(int capacity)
{
    private readonly SlotTable slots = new(capacity);
    private T1[] data0 = new T1[capacity];
    private T2[] data1 = new T2[capacity];

    public int Count => slots.Count;

    public Span<T1> Data0 => data0.AsSpan(0, Count);

    public Span<T2> Data1 => data1.AsSpan(0, Count);

    public int Add(in T1 value0, in T2 value1)
    {
        var slot = slots.Add();
        SlotData.Put(ref data0, Count - 1, value0);
        SlotData.Put(ref data1, Count - 1, value1);
        return slot;
    }

    public void Remove(int slot)
    {
        var place = slots.Remove(slot);
        SlotData.MoveLast(data0, place, Count);
        SlotData.MoveLast(data1, place, Count);
    }

    public void Set(int slot, in T1 value0, in T2 value1) => (data0[slots[slot]], data1[slots[slot]]) = (value0, value1);

    public (T1 Value0, T2 Value1) Get(int slot) => (Get0(slot), Get1(slot));

    public T1 Get0(int slot) => data0[slots[slot]];

    public T2 Get1(int slot) => data1[slots[slot]];

    public void Clear()
    {
        Data0.Clear();
        Data1.Clear();
        slots.Clear();
    }
}
