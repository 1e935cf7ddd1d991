using System.Diagnostics.CodeAnalysis;

namespace Zell.Engine.Entities;

/// <summary>The entities of one world and the components they carry.</summary>
public sealed partial class EntityManager
{
    /// <summary>Rises before and after each system runs, so that a query can tell what changed since a system last ran.</summary>
    public ulong Version { get; private set; } = 1;

    /// <summary>How many entities there are, templates and the remains of destroyed entities included.</summary>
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

    public Query Query() => new(this);

    public Query Query<T>() where T : IComponent => Query().With<T>();

    public Query Query<T1, T2>() where T1 : IComponent where T2 : IComponent => Query().With<T1, T2>();

    public Query Query<T1, T2, T3>() where T1 : IComponent where T2 : IComponent where T3 : IComponent => Query().With<T1, T2, T3>();

    public Query Query<T1, T2, T3, T4>()
        where T1 : IComponent where T2 : IComponent where T3 : IComponent where T4 : IComponent => Query().With<T1, T2, T3, T4>();

    /// <summary>Whether the entity is in the world, be it only as the remains that cleanup components keep.</summary>
    public bool Exists(Entity entity) =>
        (uint)entity.Index < (uint)slots.Length && slots[entity.Index] is var slot && slot.Version == entity.Version && slot.Table is not null;

    public bool Has<T>(Entity entity) where T : IComponent => Exists(entity) && slots[entity.Index].Table!.Has(Component<T>.Index);

    public ref readonly T Read<T>(Entity entity) where T : IComponent
    {
        ref var slot = ref SlotOf(entity);
        return ref slot.Table!.Read<T>()[slot.Row];
    }

    /// <summary>The component, to be changed in place. The reference dies with the next change of the world's structure.</summary>
    public ref T Write<T>(Entity entity) where T : IComponent
    {
        ref var slot = ref SlotOf(entity);
        return ref slot.Table!.Write<T>()[slot.Row];
    }

    public bool TryRead<T>(Entity entity, [MaybeNullWhen(false)] out T component) where T : IComponent
    {
        var has = Has<T>(entity);
        component = has ? Read<T>(entity) : default;
        return has;
    }

    public Buffer<T> Buffer<T>(Entity entity) where T : struct => Read<Buffer<T>>(entity);

    /// <summary>The component of the only entity that carries it.</summary>
    public ref T Singleton<T>() where T : IComponent => ref SingletonTable<T>().Write<T>()[0];

    /// <summary>The entity that alone carries T.</summary>
    public Entity SingletonEntity<T>() where T : IComponent => SingletonTable<T>().Entities[0];

    public bool HasSingleton<T>() where T : IComponent => !SingletonQuery<T>().IsEmpty;

    public Entity Create()
    {
        var entity = Reserve();
        CreateAs(entity);
        return entity;
    }

    /// <summary>A new entity with the template's components, less the template tag and the cleanup components.</summary>
    public Entity Instantiate(Entity template)
    {
        SlotOf(template);
        var entity = Reserve();
        InstantiateAs(entity, template);
        return entity;
    }

    /// <summary>Destroys an entity; does nothing when it is gone.</summary>
    public void Destroy(Entity entity)
    {
        if (!Exists(entity))
        {
            return;
        }

        var table = slots[entity.Index].Table!;
        if (!table.HasCleanup)
        {
            Free(entity);
        }
        else if (!table.IsDestroyed)
        {
            MoveTo(entity, table.Remains);
        }
    }

    public void Destroy(Query query)
    {
        foreach (var entity in query.CopyEntities())
        {
            Destroy(entity);
        }
    }

    public void Destroy(ReadOnlySpan<Entity> entities)
    {
        foreach (var entity in entities)
        {
            Destroy(entity);
        }
    }

    /// <summary>Gives the entity a T, or a new value for the T it has.</summary>
    public void Add<T>(Entity entity, in T component) where T : IComponent
    {
        // The value may lie in this very world, whose arrays move when the entity does.
        var value = component;
        AddType(entity, Component<T>.Type);
        Write<T>(entity) = value;
    }

    /// <summary>Gives the entity a T of default values, unless it has one.</summary>
    public void Add<T>(Entity entity) where T : struct, IComponent => AddType(entity, Component<T>.Type);

    public void Add<T>(Query query) where T : struct, IComponent
    {
        foreach (var entity in query.CopyEntities())
        {
            AddType(entity, Component<T>.Type);
        }
    }

    /// <summary>The entity's buffer of T, which is new and empty unless it had one.</summary>
    public Buffer<T> AddBuffer<T>(Entity entity) where T : struct
    {
        AddType(entity, Component<Buffer<T>>.Type);
        return Buffer<T>(entity);
    }

    /// <summary>Takes the T from the entity; does nothing when it has none or is gone.</summary>
    public void Remove<T>(Entity entity) where T : IComponent => RemoveType(entity, Component<T>.Type);

    public void Remove<T>(Query query) where T : IComponent
    {
        foreach (var entity in query.CopyEntities())
        {
            RemoveType(entity, Component<T>.Type);
        }
    }

    /// <summary>Makes one manager hold exactly what another holds, handles and all. Command buffers must be empty.</summary>
    public static void Copy(EntityManager from, EntityManager to)
    {
        to.NextVersion();
        foreach (var table in to.Tables)
        {
            table.Clear();
        }

        foreach (var table in from.Tables)
        {
            table.TwinIn(to).Overwrite(table);
        }

        to.CopySlots(from);
    }
}
