using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Zell.Engine.Entities;

/// <summary>All entities that carry exactly the same components: one array per component, one row per entity.</summary>
internal sealed class Table
{
    private const int FirstCapacity = 16;

    private readonly EntityManager owner;
    private readonly Column[] columns;
    private ulong populationChanged;
    private Table?[] with = [];
    private Table?[] without = [];
    private Table? twin;

    internal Table(EntityManager owner, ComponentType[] types)
    {
        this.owner = owner;
        Types = types;
        IsDestroyed = types.Contains(Component<Destroyed>.Type);
        HasCleanup = Array.Exists(types, type => type.IsCleanup);
        columns = new Column[types.Length == 0 ? 0 : types.Max(type => type.Index) + 1];
        foreach (var type in types)
        {
            columns[type.Index].Items = type.NewColumn(FirstCapacity);
        }
    }

    /// <summary>The component types in the order of their numbers.</summary>
    internal ComponentType[] Types { get; }

    /// <summary>Whether its entities are destroyed and only wait for their cleanup.</summary>
    internal bool IsDestroyed { get; }

    internal bool HasCleanup { get; }

    /// <summary>Where copies of an entity of this table go: no template tag, no cleanup components.</summary>
    internal Table Instances => field ??= owner.TableOf(
        Types.Where(type => type != Component<Template>.Type && !type.IsCleanup));

    /// <summary>Where a destroyed entity of this table waits for its cleanup.</summary>
    internal Table Remains => field ??= owner.TableOf(
        Types.Where(type => type.IsCleanup).Append(Component<Destroyed>.Type));

    internal Entity[] Entities { get; private set; } = new Entity[FirstCapacity];

    internal int Count { get; private set; }

    internal bool Has(int type) => (uint)type < (uint)columns.Length && columns[type].Items is not null;

    internal Array ColumnOf(ComponentType type) => columns[type.Index].Items!;

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal T[] Read<T>() where T : IComponent
    {
        var all = columns;
        var index = Component<T>.Index;
        return (uint)index < (uint)all.Length && all[index].Items is { } items ? Unsafe.As<T[]>(items) : Missing<T>();
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal T[] Write<T>() where T : IComponent
    {
        var all = columns;
        var index = Component<T>.Index;
        if ((uint)index < (uint)all.Length)
        {
            ref var column = ref all[index];
            if (column.Items is { } items)
            {
                column.Changed = owner.Version;
                return Unsafe.As<T[]>(items);
            }
        }

        return Missing<T>();
    }

    /// <summary>Whether a value of the type was written, or an entity came or went, after the given version.</summary>
    internal bool HasChanged(int type, ulong since) => populationChanged > since || columns[type].Changed > since;

    /// <summary>Adds a row whose components all have their first values.</summary>
    internal int Add(Entity entity)
    {
        var row = Append(entity);
        foreach (var type in Types)
        {
            type.Reset(ColumnOf(type), row);
        }

        return row;
    }

    /// <summary>Adds a row that takes over the components that another table's row has in common with it.</summary>
    internal int AddMoved(Entity entity, Table source, int sourceRow)
    {
        var row = Append(entity);
        foreach (var type in Types)
        {
            if (source.Has(type.Index))
            {
                type.Move(source.ColumnOf(type), sourceRow, ColumnOf(type), row);
            }
            else
            {
                type.Reset(ColumnOf(type), row);
            }
        }

        return row;
    }

    /// <summary>Adds a row with copies of another table's row, which has all components of this one.</summary>
    internal int AddClone(Entity entity, Table source, int sourceRow)
    {
        var row = Append(entity);
        foreach (var type in Types)
        {
            type.CloneRange(source.ColumnOf(type), sourceRow, ColumnOf(type), row, 1);
        }

        return row;
    }

    /// <summary>Takes a row out; the last row moves into its place. Returns the entity that moved, or null.</summary>
    internal Entity Remove(int row)
    {
        var last = --Count;
        populationChanged = owner.Version;
        foreach (var type in Types)
        {
            var column = ColumnOf(type);
            if (row == last)
            {
                type.Reset(column, row);
            }
            else
            {
                type.Move(column, last, column, row);
            }
        }

        return row == last ? Entity.Null : Entities[row] = Entities[last];
    }

    /// <summary>Makes this table hold what a table of the same components holds.</summary>
    internal void Overwrite(Table source)
    {
        Reserve(source.Count);
        source.Entities.AsSpan(0, source.Count).CopyTo(Entities);
        foreach (var type in Types)
        {
            type.CloneRange(source.ColumnOf(type), 0, ColumnOf(type), 0, source.Count);
        }

        Count = source.Count;
        populationChanged = owner.Version;
    }

    /// <summary>Forgets all rows at once.</summary>
    internal void Clear()
    {
        Count = 0;
        populationChanged = owner.Version;
    }

    /// <summary>The table of the same components in another world.</summary>
    internal Table TwinIn(EntityManager other) => twin?.owner == other ? twin : twin = other.TableOf(Types);

    /// <summary>The table of the same components and one more.</summary>
    internal Table With(ComponentType type) => Neighbour(ref with, type) ??= owner.TableOf(Types.Append(type));

    /// <summary>The table of the same components less one.</summary>
    internal Table Without(ComponentType type) => Neighbour(ref without, type) ??= Less(type);

    private Table Less(ComponentType type) => owner.TableOf(Types.Where(own => own != type));

    private static ref Table? Neighbour(ref Table?[] known, ComponentType type)
    {
        if (type.Index >= known.Length)
        {
            Array.Resize(ref known, type.Index + 1);
        }

        return ref known[type.Index];
    }

    private int Append(Entity entity)
    {
        Reserve(Count + 1);
        populationChanged = owner.Version;
        Entities[Count] = entity;
        return Count++;
    }

    private void Reserve(int count)
    {
        if (count <= Entities.Length)
        {
            return;
        }

        var capacity = Math.Max(count, Entities.Length * 2);
        var entities = Entities;
        Array.Resize(ref entities, capacity);
        Entities = entities;
        foreach (var type in Types)
        {
            columns[type.Index].Items = type.Resize(ColumnOf(type), capacity);
        }
    }

    [DoesNotReturn]
    private T[] Missing<T>() => throw new InvalidOperationException(
        $"The entity has no {typeof(T).Name}; it has {string.Join(", ", Types.AsEnumerable())}.");

    private struct Column
    {
        internal Array? Items;
        internal ulong Changed;
    }
}
