namespace Zell.Engine.Entities;

/// <summary>
/// The entities that carry some components and lack others. Enumerating it visits them in a fixed order: tables as they
/// came into being, rows within a table. The world's structure must not change meanwhile; see <see cref="CopyEntities"/>.
/// </summary>
public sealed class Query
{
    private readonly EntityManager entities;
    private readonly List<ComponentType> with = [];
    private readonly List<ComponentType> without = [Component<Template>.Type];
    private Table[] tables = [];
    private int tableCount;
    private int tablesSeen;

    internal Query(EntityManager entities) => this.entities = entities;

    public int Count
    {
        get
        {
            var count = 0;
            foreach (var table in Tables)
            {
                count += table.Count;
            }

            return count;
        }
    }

    public bool IsEmpty
    {
        get
        {
            foreach (var table in Tables)
            {
                if (table.Count > 0)
                {
                    return false;
                }
            }

            return true;
        }
    }

    /// <summary>The first of the entities, or the null entity.</summary>
    public Entity First
    {
        get
        {
            foreach (var table in Tables)
            {
                if (table.Count > 0)
                {
                    return table.Entities[0];
                }
            }

            return Entity.Null;
        }
    }

    /// <summary>The same entities by the chunk: spans of values that lie side by side.</summary>
    public Chunks Chunks => new(Tables);

    internal ReadOnlySpan<Table> Tables
    {
        get
        {
            if (tablesSeen != entities.Tables.Count)
            {
                Refresh();
            }

            return tables.AsSpan(0, tableCount);
        }
    }

    /// <summary>Asks for a component. Asking for <see cref="Template"/> finds templates instead of living entities.</summary>
    public Query With<T>() where T : IComponent
    {
        with.Add(Component<T>.Type);
        without.Remove(Component<T>.Type);
        tablesSeen = tableCount = 0;
        return this;
    }

    public Query With<T1, T2>() where T1 : IComponent where T2 : IComponent => With<T1>().With<T2>();

    public Query With<T1, T2, T3>() where T1 : IComponent where T2 : IComponent where T3 : IComponent => With<T1, T2>().With<T3>();

    public Query With<T1, T2, T3, T4>() where T1 : IComponent where T2 : IComponent where T3 : IComponent where T4 : IComponent =>
        With<T1, T2>().With<T3, T4>();

    public Query Without<T>() where T : IComponent
    {
        without.Add(Component<T>.Type);
        tablesSeen = tableCount = 0;
        return this;
    }

    public Query Without<T1, T2>() where T1 : IComponent where T2 : IComponent => Without<T1>().Without<T2>();

    public Rows GetEnumerator() => new(entities, Tables);

    /// <summary>The entities as they are now, for one loop that creates, destroys or changes what an entity carries.</summary>
    public EntityCopy CopyEntities()
    {
        var copy = new EntityCopy(Count);
        foreach (var table in Tables)
        {
            copy.Add(table.Entities.AsSpan(0, table.Count));
        }

        return copy;
    }

    /// <summary>The entities as they are now, in an array of their own.</summary>
    public Entity[] ToArray()
    {
        var array = new Entity[Count];
        var count = 0;
        foreach (var table in Tables)
        {
            table.Entities.AsSpan(0, table.Count).CopyTo(array.AsSpan(count));
            count += table.Count;
        }

        return array;
    }

    /// <summary>Whether a T of these entities was written, or an entity joined or left them, after the given version.</summary>
    public bool HasChanged<T>(ulong since) where T : IComponent
    {
        foreach (var table in Tables)
        {
            if (table.HasChanged(Component<T>.Index, since))
            {
                return true;
            }
        }

        return false;
    }

    private void Refresh()
    {
        for (; tablesSeen < entities.Tables.Count; tablesSeen++)
        {
            var table = entities.Tables[tablesSeen];
            if (Matches(table))
            {
                if (tableCount == tables.Length)
                {
                    Array.Resize(ref tables, Math.Max(4, tableCount * 2));
                }

                tables[tableCount++] = table;
            }
        }
    }

    private bool Matches(Table table)
    {
        foreach (var type in with)
        {
            if (!table.Has(type.Index))
            {
                return false;
            }
        }

        foreach (var type in without)
        {
            if (table.Has(type.Index))
            {
                return false;
            }
        }

        return true;
    }
}
