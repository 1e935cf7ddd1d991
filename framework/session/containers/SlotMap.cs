namespace Zell.Halcyon.Session;

/// <summary>Names one element of a slot map. It names no other one later, even when the slot is used again.</summary>
public readonly record struct SlotIndex(int Index, int Version);

/// <summary>An <see cref="UnsafeSlotMap{T}"/> that notices when it is asked for an element that is gone.</summary>
public sealed class SlotMap<T>(int capacity = 0)
{
    private readonly SlotVersions versions = new();
    private readonly UnsafeSlotMap<T> elements = new(capacity);

    public int Count => elements.Count;

    public ReadOnlySpan<T> Data => elements.Data;

    public SlotIndex Add(in T value) => versions.Take(elements.Add(value));

    public bool Remove(SlotIndex index)
    {
        var isThere = versions.Free(index);
        if (isThere)
        {
            elements.Remove(index.Index);
        }

        return isThere;
    }

    public bool Set(SlotIndex index, in T value)
    {
        var isThere = versions.IsTaken(index);
        if (isThere)
        {
            elements.Set(index.Index, value);
        }

        return isThere;
    }

    public bool Get(SlotIndex index, out T? value)
    {
        var isThere = versions.IsTaken(index);
        value = isThere ? elements.Get(index.Index) : default;
        return isThere;
    }

    public void Clear()
    {
        elements.Clear();
        versions.FreeAll();
    }
}

/// <summary>An <see cref="UnsafeSlotMap{T1,T2}"/> that notices when it is asked for an element that is gone.</summary>
public sealed class SlotMap<T1, T2>(int capacity = 0)
{
    private readonly SlotVersions versions = new();
    private readonly UnsafeSlotMap<T1, T2> elements = new(capacity);

    public int Count => elements.Count;

    public ReadOnlySpan<T1> Data0 => elements.Data0;

    public ReadOnlySpan<T2> Data1 => elements.Data1;

    public SlotIndex Add(in T1 value0, in T2 value1) => versions.Take(elements.Add(value0, value1));

    public bool Remove(SlotIndex index)
    {
        var isThere = versions.Free(index);
        if (isThere)
        {
            elements.Remove(index.Index);
        }

        return isThere;
    }

    public bool Set(SlotIndex index, in T1 value0, in T2 value1)
    {
        var isThere = versions.IsTaken(index);
        if (isThere)
        {
            elements.Set(index.Index, value0, value1);
        }

        return isThere;
    }

    public bool Get(SlotIndex index, out T1? value0, out T2? value1)
    {
        var isThere = versions.IsTaken(index);
        (value0, value1) = isThere ? elements.Get(index.Index) : default;
        return isThere;
    }

    public void Clear()
    {
        elements.Clear();
        versions.FreeAll();
    }
}
