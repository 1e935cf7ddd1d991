/*
 * Gives queries a view of entities without copying their components. Rows steps through the rows
 * of a list of tables, and each Row it hands out is only a table and an index that look a value up
 * anew on every access. Current has a table to show only after MoveNext has returned true, and
 * MoveNext alone compares the structure version.
 */
using System.Runtime.CompilerServices;

namespace Zell.Engine.Entities;

/// <summary>One entity of a query and its components.</summary>
public readonly ref struct Row
{
    private readonly Table table;
    private readonly int index;

    internal Row(Table table, int index) => (this.table, this.index) = (table, index);

    public Entity Entity => table.Entities[index];

    public bool Has<T>() where T : IComponent => table.Has(Component<T>.Index);

    public ref readonly T Read<T>() where T : IComponent => ref table.Read<T>()[index];

    /// <summary>
    /// Stamps the whole column as changed at the world's version, even if the caller then assigns
    /// nothing.
    /// </summary>
    public ref T Write<T>() where T : IComponent => ref table.Write<T>()[index];

    public Buffer<T> Buffer<T>() where T : struct => table.Read<Buffer<T>>()[index];
}

/// <summary>Walks the entities of a query one by one, and throws when they change their places meanwhile.</summary>
public ref struct Rows
{
    private readonly EntityManager entities;
    private readonly ReadOnlySpan<Table> tables;
    private readonly int structure;
    private Table? table;
    private int nextTable;
    private int row;
    private int count;

    internal Rows(EntityManager entities, ReadOnlySpan<Table> tables)
    {
        this.entities = entities;
        this.tables = tables;
        structure = entities.StructureVersion;
    }

    public readonly Row Current => new(table!, row);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public bool MoveNext()
    {
        if (structure != entities.StructureVersion)
        {
            EntityManager.ThrowChangedWhileEnumerating();
        }

        // Row and count start at 0, so the first call fails on 1 < 0 and opens the first table
        // that has rows.
        return ++row < count || NextTable();
    }

    private bool NextTable()
    {
        while (nextTable < tables.Length)
        {
            table = tables[nextTable++];
            count = table.Count;
            row = 0;
            if (count > 0)
            {
                return true;
            }
        }

        return false;
    }
}
