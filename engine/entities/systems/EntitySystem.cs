namespace Zell.Engine.Entities;

/// <summary>
/// A rule of a world, run by the groups that it stands in. Queries made in its constructor decide when: it runs while one of
/// them matches an entity, or always when it has none or is marked <see cref="UpdateAlwaysAttribute"/>.
/// </summary>
public abstract class EntitySystem
{
    private readonly bool always;
    private readonly List<SystemGroup> groups = [];
    private bool isRunning;
    private bool isDestroyed;

    protected EntitySystem(World world)
    {
        World = world;
        always = GetType().IsDefined(typeof(UpdateAlwaysAttribute), inherit: true);
    }

    public World World { get; }

    /// <summary>Whether its groups may run it.</summary>
    public bool Enabled { get; set; } = true;

    /// <summary>The groups that it stands in.</summary>
    internal List<SystemGroup> Groups => groups;

    internal Query[] Queries { get; set; } = [];

    protected EntityManager Entities => World.Entities;

    /// <summary>The entities' version when this system last ran, for <see cref="Query.HasChanged{T}"/>.</summary>
    protected ulong LastVersion { get; private set; }

    /// <summary>Whether there is anything to do now.</summary>
    protected virtual bool ShouldRun
    {
        get
        {
            if (always || Queries.Length == 0)
            {
                return true;
            }

            foreach (var query in Queries)
            {
                if (!query.IsEmpty)
                {
                    return true;
                }
            }

            return false;
        }
    }

    public void Update()
    {
        if (isDestroyed)
        {
            return;
        }

        if (!Enabled || !ShouldRun)
        {
            Stop();
            return;
        }

        if (!isRunning)
        {
            OnStartRunning();
            isRunning = true;
        }

        var version = Entities.NextVersion();
        OnUpdate();
        LastVersion = version;
        Entities.NextVersion();
    }

    public override string ToString() => GetType().Name;

    internal void Destroy()
    {
        isDestroyed = true;
        while (groups.Count > 0)
        {
            groups[^1].Remove(this);
        }

        try
        {
            Stop();
        }
        finally
        {
            OnDestroy();
        }
    }

    /// <summary>Called before the first update, and before the first one after a rest.</summary>
    protected virtual void OnStartRunning()
    {
    }

    protected abstract void OnUpdate();

    /// <summary>Called when the system has nothing more to do, is switched off or ends.</summary>
    protected virtual void OnStopRunning()
    {
    }

    protected virtual void OnDestroy()
    {
    }

    private void Stop()
    {
        if (isRunning)
        {
            isRunning = false;
            OnStopRunning();
        }
    }
}
