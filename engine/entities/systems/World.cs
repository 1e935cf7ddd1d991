using System.Reflection;
using Zell.Engine.Diagnostics;

namespace Zell.Engine.Entities;

/// <summary>Entities and the systems that work on them.</summary>
/// <param name="name">What messages call the world.</param>
/// <param name="order">
/// The published order of systems: where the systems' own declarations leave two of them open, the one listed first runs first.
/// </param>
public sealed class World(string name, IReadOnlyList<Type>? order = null) : IDisposable
{
    private readonly List<EntitySystem> systems = [];
    private readonly Dictionary<Type, EntitySystem> systemsByType = [];
    private readonly Dictionary<Type, int> ranks = (order ?? []).Index().ToDictionary(entry => entry.Item, entry => entry.Index);
    private List<Query>? queriesOfNewSystem;

    public string Name { get; } = name;

    public EntityManager Entities { get; } = new();

    /// <summary>The systems in the order of their creation.</summary>
    public IReadOnlyList<EntitySystem> Systems => systems;

    public bool IsDisposed { get; private set; }

    /// <summary>A query of this world. Those made while a system is constructed decide whether that system runs.</summary>
    public Query Query()
    {
        var query = Entities.Query();
        queriesOfNewSystem?.Add(query);
        return query;
    }

    public Query Query<T>() where T : IComponent => Query().With<T>();

    public Query Query<T1, T2>() where T1 : IComponent where T2 : IComponent => Query().With<T1, T2>();

    public Query Query<T1, T2, T3>() where T1 : IComponent where T2 : IComponent where T3 : IComponent => Query().With<T1, T2, T3>();

    public Query Query<T1, T2, T3, T4>()
        where T1 : IComponent where T2 : IComponent where T3 : IComponent where T4 : IComponent => Query().With<T1, T2, T3, T4>();

    /// <summary>The world's system of exactly this type, which must exist.</summary>
    public T System<T>() where T : EntitySystem => Find<T>() ?? throw new InvalidOperationException($"{Name} has no {typeof(T).Name}.");

    public T? Find<T>() where T : EntitySystem => (T?)Find(typeof(T));

    public EntitySystem? Find(Type type) => systemsByType.GetValueOrDefault(type);

    public T GetOrCreate<T>() where T : EntitySystem => (T)GetOrCreate(typeof(T));

    /// <summary>The world's system of this type. A new one stands in no group yet.</summary>
    public EntitySystem GetOrCreate(Type type)
    {
        ObjectDisposedException.ThrowIf(IsDisposed, this);
        if (systemsByType.TryGetValue(type, out var system))
        {
            return system;
        }

        var outer = queriesOfNewSystem;
        queriesOfNewSystem = [];
        try
        {
            system = (EntitySystem)Activator.CreateInstance(type, BindingFlags.DoNotWrapExceptions, null, [this], null)!;
            system.Queries = [.. queriesOfNewSystem];
        }
        finally
        {
            queriesOfNewSystem = outer;
        }

        systems.Add(system);
        systemsByType.Add(type, system);
        return system;
    }

    /// <summary>Ends a system and takes it out of every group.</summary>
    public void Destroy(EntitySystem system)
    {
        systems.Remove(system);
        systemsByType.Remove(system.GetType());
        system.Destroy();
    }

    /// <summary>Destroys the systems, the newest first, and all entities. A system that fails to end does not keep the others.</summary>
    public void Dispose()
    {
        while (systems.Count > 0)
        {
            var system = systems[^1];
            try
            {
                Destroy(system);
            }
            catch (Exception exception)
            {
                EngineLog.Error($"{system} of {Name} failed to end.", exception);
            }
        }

        Entities.Clear();
        IsDisposed = true;
    }

    public override string ToString() => Name;

    /// <summary>Whether the published order has a place for systems of this type.</summary>
    public bool Places(Type system) => ranks.ContainsKey(system);

    /// <summary>The system's place in the published order; those that are not listed come last.</summary>
    internal int RankOf(EntitySystem system) => ranks.GetValueOrDefault(system.GetType(), int.MaxValue);
}
