/*
 * Keeps each row's buffer as an object in a column array, where a slot is null until it is first
 * filled. Buffers outlive the rows they served: Move swaps them and Emptied clears them for the
 * next entity, so whatever fills a row must go through one of the two. Unsafe.As checks nothing,
 * so a column must come from this same type.
 */
using System.Runtime.CompilerServices;

namespace Zell.Engine.Entities;

/// <summary>
/// A component that is a buffer. A row keeps the buffer of the entity that last stood in it, so coming and going allocates nothing.
/// </summary>
internal sealed class BufferType<T>() : ComponentType(typeof(Buffer<T>), typeof(T).Name + "[]") where T : struct
{
    internal override Type TextType => typeof(T[]);

    internal override Array NewColumn(int capacity) => new Buffer<T>[capacity];

    internal override Array Resize(Array column, int capacity)
    {
        var items = Unsafe.As<Buffer<T>[]>(column);
        Array.Resize(ref items, capacity);
        return items;
    }

    internal override void Reset(Array column, int row) => Emptied(column, row);

    internal override void Move(Array from, int fromRow, Array to, int toRow)
    {
        // The given-up row receives the target's old buffer, or null, with its items still in it;
        // Emptied clears them before reuse.
        ref var source = ref Unsafe.As<Buffer<T>[]>(from)[fromRow];
        ref var target = ref Unsafe.As<Buffer<T>[]>(to)[toRow];
        (source, target) = (target, source);
    }

    internal override void CloneRange(Array from, int fromRow, Array to, int toRow, int count)
    {
        for (var row = 0; row < count; row++)
        {
            // The target is cleared before the source is read, so the two must not be the same
            // row.
            Emptied(to, toRow + row).AddRange(Unsafe.As<Buffer<T>[]>(from)[fromRow + row].Span);
        }
    }

    internal override object Get(Array column, int row) => Unsafe.As<Buffer<T>[]>(column)[row].Span.ToArray();

    internal override void Set(Array column, int row, object value) => Emptied(column, row).AddRange((T[])value);

    internal override void Rename(Array column, int count, Dictionary<Entity, Entity> names)
    {
        if (EntityNames.AreIn(typeof(T)))
        {
            // Stops at count because slots beyond it may be null.
            foreach (var buffer in Unsafe.As<Buffer<T>[]>(column).AsSpan(0, count))
            {
                foreach (ref var item in buffer)
                {
                    item = (T)EntityNames.Rename(item, names);
                }
            }
        }
    }

    private static Buffer<T> Emptied(Array column, int row)
    {
        ref var buffer = ref Unsafe.As<Buffer<T>[]>(column)[row];
        buffer ??= new Buffer<T>();
        buffer.Clear();
        return buffer;
    }
}
