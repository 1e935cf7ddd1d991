/*
 * Keeps component values directly in a T[], so that moving and cloning are plain assignments and
 * span copies. A generic component is named by its full type text, because the short name is the
 * same for all type arguments.
 */
using System.Runtime.CompilerServices;

namespace Zell.Engine.Entities;

/// <summary>A component whose values lie in its column as they are.</summary>
internal sealed class PlainType<T>() : ComponentType(typeof(T), typeof(T).IsGenericType ? typeof(T).ToString() : typeof(T).Name)
    where T : IComponent
{
    internal override Type TextType => typeof(T);

    internal override Array NewColumn(int capacity) => new T[capacity];

    internal override Array Resize(Array column, int capacity)
    {
        var items = Unsafe.As<T[]>(column);
        Array.Resize(ref items, capacity);
        return items;
    }

    internal override void Reset(Array column, int row) => Unsafe.As<T[]>(column)[row] = default!;

    internal override void Move(Array from, int fromRow, Array to, int toRow)
    {
        ref var source = ref Unsafe.As<T[]>(from)[fromRow];
        Unsafe.As<T[]>(to)[toRow] = source;
        // A reference left in the given-up row would keep its object alive. Other values may stay,
        // since the table resets or overwrites a row when it is used again.
        if (RuntimeHelpers.IsReferenceOrContainsReferences<T>())
        {
            source = default!;
        }
    }

    /// <summary>
    /// References are copied as they are, so both rows then refer to the same objects.
    /// </summary>
    internal override void CloneRange(Array from, int fromRow, Array to, int toRow, int count) =>
        Unsafe.As<T[]>(from).AsSpan(fromRow, count).CopyTo(Unsafe.As<T[]>(to).AsSpan(toRow));

    internal override object Get(Array column, int row) => Unsafe.As<T[]>(column)[row];

    internal override void Set(Array column, int row, object value) => Unsafe.As<T[]>(column)[row] = (T)value;

    internal override void Rename(Array column, int count, Dictionary<Entity, Entity> names)
    {
        if (EntityNames.AreIn(typeof(T)))
        {
            foreach (ref var item in Unsafe.As<T[]>(column).AsSpan(0, count))
            {
                // Rename changes a boxed copy, so its result must be assigned back to the row.
                item = (T)EntityNames.Rename(item, names);
            }
        }
    }
}
