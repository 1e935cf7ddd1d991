using System.Runtime.InteropServices;

namespace Zell.Engine.Entities;

/// <summary>
/// A list of values that belongs to one entity. Another entity takes it over once its own is gone, so never keep it in a field.
/// </summary>
public sealed class Buffer<T> : IComponent where T : struct
{
    private T[] items = [];

    public int Count { get; private set; }

    public Span<T> Span => items.AsSpan(0, Count);

    /// <summary>The values as the bytes they are; throws when T holds references.</summary>
    public Span<byte> Bytes => MemoryMarshal.AsBytes(Span);

    public ref T this[int index] => ref Span[index];

    public void Add(in T item) => Append(1)[0] = item;

    public void AddRange(ReadOnlySpan<T> range) => range.CopyTo(Append(range.Length));

    /// <summary>Grows the buffer and returns its new tail, whose values are whatever was there.</summary>
    public Span<T> Append(int count)
    {
        var start = Count;
        if (start + count > items.Length)
        {
            Array.Resize(ref items, Math.Max(start + count, items.Length * 2));
        }

        Count += count;
        return items.AsSpan(start, count);
    }

    /// <summary>Cuts the buffer or fills it up with default values.</summary>
    public void Resize(int count)
    {
        if (count > Count)
        {
            Append(count - Count).Clear();
        }

        Count = count;
    }

    /// <summary>Takes out one value; those behind it move up.</summary>
    public void RemoveAt(int index)
    {
        Span[(index + 1)..].CopyTo(Span[index..]);
        Count--;
    }

    public void Clear() => Count = 0;

    public Span<T>.Enumerator GetEnumerator() => Span.GetEnumerator();
}
