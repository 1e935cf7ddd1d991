/*
 * Leads from an entity handle to its values: the handle's index picks a slot, the slot's version
 * must match, and the slot names a table and a row. A handle is first reserved, then placed once
 * it has a row. It moves to another table when its set of component types changes. Freeing it
 * raises the slot's version, so old handles no longer match. Taking a row out can shift another
 * entity, so slots and tables must change together; Place, TakeOut and CopySlots keep them in
 * step.
 */
using System.Diagnostics.CodeAnalysis;
using System.Runtime.CompilerServices;

namespace Zell.Engine.Entities;

/// <summary>Where entities are kept: a slot per handle tells the table and the row.</summary>
public sealed partial class EntityManager
{
    private readonly Table empty;
    /// <summary>
    /// Indices given back by Unreserve; Reserve takes the last one first.
    /// </summary>
    private readonly List<int> free = [];
    private Query?[] singletons = [];
    private Slot[] slots = new Slot[256];
    /// <summary>
    /// How many indices were ever handed out, free ones included. Slots from here on are unused.
    /// </summary>
    private int slotCount;

    /// <summary>
    /// TableOf searches Tables, which its initializer has already filled in when this body runs.
    /// The table without components is thus the first in the list.
    /// </summary>
    public EntityManager() => empty = TableOf([]);

    /// <summary>All tables in the order of their first use. None ever goes.</summary>
    internal List<Table> Tables { get; } = [];

    /// <summary>Rises with every entity that comes, goes or moves.</summary>
    internal int StructureVersion { get; private set; }

    [DoesNotReturn]
    internal static void ThrowChangedWhileEnumerating() => throw new InvalidOperationException(
        "An entity was created, destroyed, or given or deprived of a component inside a loop over a query. "
        + "Loop over CopyEntities(), or record the change in a command buffer.");

    internal ulong NextVersion() => ++Version;

    /// <summary>A handle that names no entity until <see cref="CreateAs"/> or <see cref="InstantiateAs"/> makes one of it.</summary>
    internal Entity Reserve()
    {
        int index;
        if (free.Count > 0)
        {
            index = free[^1];
            free.RemoveAt(free.Count - 1);
        }
        else
        {
            index = slotCount++;
            if (index == slots.Length)
            {
                Array.Resize(ref slots, index * 2);
            }
        }

        ref var slot = ref slots[index];
        // A fresh slot has version 0, which is that of the null entity, so it is raised to 1. A
        // reused slot keeps the version Unreserve gave it: index 0 first goes out as (0, 1), and
        // after being freed as (0, 2).
        slot.Version = Math.Max(1, slot.Version);
        return new Entity(index, slot.Version);
    }

    internal void CreateAs(Entity entity) => Place(entity, empty, empty.Add(entity));

    /// <summary>A new entity with these values, which are its own from now on.</summary>
    internal Entity CreateWith(Dictionary<ComponentType, object> components)
    {
        var entity = Reserve();
        var table = TableOf(components.Keys);
        var row = table.Add(entity);
        foreach (var (type, value) in components)
        {
            type.Set(table.ColumnOf(type), row, value);
        }

        Place(entity, table, row);
        return entity;
    }

    internal void InstantiateAs(Entity entity, Entity template)
    {
        // This is a copy of the slot, and it throws if the template is gone.
        var source = SlotOf(template);
        var table = source.Table!.Instances;
        Place(entity, table, table.AddClone(entity, source.Table, source.Row));
    }

    /// <summary>Gives back a handle that nothing was made of.</summary>
    internal void Unreserve(Entity entity)
    {
        // The slot loses its table and moves on one version, so a handle (7, 3) stops matching and
        // the next one for index 7 is (7, 4).
        slots[entity.Index] = new Slot { Version = entity.Version + 1 };
        free.Add(entity.Index);
    }

    /// <summary>Whether the entity can be given the component: what is destroyed takes only things to clean up.</summary>
    internal bool Accepts(Entity entity, ComponentType type) =>
        Exists(entity) && (type.IsCleanup || !slots[entity.Index].Table!.IsDestroyed);

    internal void AddType(Entity entity, ComponentType type)
    {
        var table = SlotOf(entity).Table!;
        // An entity that has the component keeps its value and its place; Add writes the new value
        // afterwards.
        if (table.Has(type.Index))
        {
            return;
        }

        if (table.IsDestroyed && !type.IsCleanup)
        {
            throw new InvalidOperationException($"{entity} is destroyed and takes no {type}.");
        }

        MoveTo(entity, table.With(type));
    }

    internal void RemoveType(Entity entity, ComponentType type)
    {
        if (!Exists(entity) || slots[entity.Index].Table is not { } table || !table.Has(type.Index))
        {
            return;
        }

        // Two types left are the mark of destruction and the cleanup component now being removed.
        // Nothing remains to clean up, so the entity goes for good.
        if (table.IsDestroyed && table.Types.Length == 2)
        {
            Free(entity);
        }
        else
        {
            MoveTo(entity, table.Without(type));
        }
    }

    /// <summary>Moves all entities of another manager here and returns them as they are known here.</summary>
    internal Entity[] TakeAll(EntityManager source)
    {
        var names = new Dictionary<Entity, Entity>();
        foreach (var from in source.Tables)
        {
            // All new handles must exist before anything is renamed, since a component may name an
            // entity of a later table.
            foreach (var entity in from.Entities.AsSpan(0, from.Count))
            {
                names.Add(entity, Reserve());
            }
        }

        // Renaming happens in the source, before the move. Both managers count indices from 0, so
        // afterwards an old handle could not be told from one that belongs here.
        source.Rename(names);
        foreach (var from in source.Tables)
        {
            if (from.Count > 0)
            {
                var table = TableOf(from.Types);
                // The rows stay in the source until it is cleared below, so row numbers hold
                // throughout the loop.
                for (var row = 0; row < from.Count; row++)
                {
                    var entity = names[from.Entities[row]];
                    Place(entity, table, table.AddMoved(entity, from, row));
                }
            }
        }

        source.Clear();
        return [.. names.Values];
    }

    /// <summary>Puts new names for all entities that components name; one without a new name becomes null.</summary>
    internal void Rename(Dictionary<Entity, Entity> names)
    {
        foreach (var table in Tables)
        {
            foreach (var type in table.Types)
            {
                type.Rename(table.ColumnOf(type), table.Count, names);
            }
        }
    }

    /// <summary>Drops all entities, cleanup or not. Their handles name nothing from now on.</summary>
    internal void Clear()
    {
        foreach (var table in Tables)
        {
            while (table.Count > 0)
            {
                Free(table.Entities[table.Count - 1]);
            }
        }
    }

    internal Table TableOf(IEnumerable<ComponentType> components)
    {
        // Sorting makes the order of asking irrelevant: types 5 and 2 find the same table as 2 and
        // 5. New tables go to the end, because queries remember how many they have seen and look
        // only at later ones.
        var types = components.OrderBy(type => type.Index).ToArray();
        var table = Tables.Find(table => table.Types.AsSpan().SequenceEqual(types));
        if (table is null)
        {
            table = new Table(this, types);
            Tables.Add(table);
        }

        return table;
    }

    /// <summary>
    /// The last step of Copy, after the tables hold the other manager's rows.
    /// </summary>
    private void CopySlots(EntityManager from)
    {
        if (slots.Length < from.slots.Length)
        {
            slots = new Slot[from.slots.Length];
        }

        Table? source = null;
        Table? twin = null;
        for (var index = 0; index < from.slotCount; index++)
        {
            ref var saved = ref from.slots[index];
            ref var slot = ref slots[index];
            // Neighbouring slots often share a table, so the twin is looked up only when the table
            // changes. Both start as null, which fits slots without a table.
            if (saved.Table != source)
            {
                source = saved.Table;
                twin = source?.TwinIn(this);
            }

            slot.Version = saved.Version;
            slot.Row = saved.Row;
            if (slot.Table != twin)
            {
                // Most entities stand where they stood, and references are dear to write.
                slot.Table = twin;
            }
        }

        // With 10 slots here and 7 there, slots 7 to 9 go back to version 0, as if never used.
        if (slotCount > from.slotCount)
        {
            slots.AsSpan(from.slotCount, slotCount - from.slotCount).Clear();
        }

        slotCount = from.slotCount;
        free.Clear();
        // The order is kept too, so both managers hand out the same handles next.
        free.AddRange(from.free);
        StructureVersion++;
    }

    /// <summary>
    /// Keeps one query per component type, made at first use. Like other queries it passes over
    /// templates, unless T is the template tag.
    /// </summary>
    private Query SingletonQuery<T>() where T : IComponent
    {
        var index = Component<T>.Index;
        if (index >= singletons.Length)
        {
            Array.Resize(ref singletons, index + 1);
        }

        return singletons[index] ??= Query<T>();
    }

    private Table SingletonTable<T>() where T : IComponent
    {
        var query = SingletonQuery<T>();
        foreach (var table in query.Tables)
        {
            // Both counts are needed: two tables with one entity each would pass the first test
            // alone. Callers may rely on row 0.
            if (table.Count == 1 && query.Count == 1)
            {
                return table;
            }
        }

        throw new InvalidOperationException($"{query.Count} entities carry {typeof(T).Name}, not one.");
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private ref Slot SlotOf(Entity entity)
    {
        var all = slots;
        // As an unsigned number a negative index is huge, so one comparison covers both ends.
        if ((uint)entity.Index < (uint)all.Length)
        {
            ref var slot = ref all[entity.Index];
            if (slot.Version == entity.Version && slot.Table is not null)
            {
                return ref slot;
            }
        }

        ThrowGone(entity);
        // Never reached, but the compiler demands a return here.
        return ref all[0];
    }

    [DoesNotReturn]
    private static void ThrowGone(Entity entity) => throw new InvalidOperationException($"{entity} is not in the world.");

    private void MoveTo(Entity entity, Table table)
    {
        // A copy, because the old table and row are still needed to take the entity out. Its
        // values are carried over first, while the old row still exists.
        var old = slots[entity.Index];
        var row = table.AddMoved(entity, old.Table!, old.Row);
        TakeOut(old);
        Place(entity, table, row);
    }

    private void Free(Entity entity)
    {
        TakeOut(slots[entity.Index]);
        Unreserve(entity);
        StructureVersion++;
    }

    private void TakeOut(Slot slot)
    {
        // Remove returns the entity that filled the gap, or null if none did; its slot must learn
        // the new row.
        var moved = slot.Table!.Remove(slot.Row);
        if (!moved.IsNull)
        {
            slots[moved.Index].Row = slot.Row;
        }
    }

    private void Place(Entity entity, Table table, int row)
    {
        slots[entity.Index] = new Slot { Version = entity.Version, Table = table, Row = row };
        StructureVersion++;
    }

    private record struct Slot(int Version, int Row, Table? Table);
}
