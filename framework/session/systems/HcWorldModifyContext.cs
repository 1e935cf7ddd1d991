/*
 * Creates, counts and destroys systems of one world on behalf of session states. RequestSystem
 * finds or creates a system and raises its count; ReleaseSystem lowers it and destroys the system
 * at zero. The NoRefCount getters only look, so their callers owe no release.
 */
using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

/// <inheritdoc cref="IHcWorldModifyContext"/>
internal sealed class HcWorldModifyContext(World world) : IHcWorldModifyContext
{
    private readonly Dictionary<EntitySystem, int> systemsReferenceCount = [];

    public T RequestSystem<T>() where T : EntitySystem => (T)RequestSystem(typeof(T));

    public EntitySystem RequestSystem(Type type)
    {
        var system = world.Find(type);
        // The root groups are never created or counted here; they must already exist.
        if (IsRootGroup(type))
        {
            return system ?? throw new InvalidOperationException($"{world} has no {type.Name}.");
        }

        // A system that already exists is only counted; its groups are left as they are.
        if (system is null)
        {
            system = world.GetOrCreate(type);
            try
            {
                // Groups fetched here get no count, and one created here isn't placed in its own
                // parent.
                foreach (UpdateInAttribute place in type.GetCustomAttributes(typeof(UpdateInAttribute), inherit: true))
                {
                    ((SystemGroup)world.GetOrCreate(place.Group)).Add(system);
                }
            }
            catch
            {
                // Left in the world, a half-placed system would be found by the next request and
                // never get its remaining groups.
                world.Destroy(system);
                throw;
            }
        }

        IncrementSystemRefCount(system);
        return system;
    }

    public void ReleaseSystem<T>() where T : EntitySystem => ReleaseSystem(typeof(T));

    public void ReleaseSystem(Type type)
    {
        if (world.IsDisposed)
        {
            return;
        }

        if (world.Find(type) is not { } system)
        {
            EngineLog.Error($"Halcyon: System type {type} did not exist in the world when ReleaseSystem() was called.");
            return;
        }

        // After two requests, the first release leaves 1 and the system lives; the second gives 0
        // and destroys it.
        if (DecrementSystemRefCount(system) == 0)
        {
            world.Destroy(system);
        }
    }

    public T? GetSystemNoRefCount<T>() where T : EntitySystem => world.Find<T>();

    public EntitySystem? GetSystemNoRefCount(Type type) => world.Find(type);

    public void ReleaseSystemGroupRecursively<T>() where T : SystemGroup => ReleaseSystemGroupRecursively(typeof(T));

    public void ReleaseSystemGroupRecursively(Type type)
    {
        if (world.Find(type) is not SystemGroup group)
        {
            throw new InvalidOperationException($"{type} is not a system group of {world}.");
        }

        // Releasing may destroy members during the loop, so it runs over a copy.
        foreach (var member in group.Members.ToArray())
        {
            if (member is SystemGroup)
            {
                ReleaseSystemGroupRecursively(member.GetType());
            }
            else
            {
                // Gives back one request; a member requested twice survives.
                ReleaseSystem(member.GetType());
            }
        }

        ReleaseSystem(type);
    }

    private void IncrementSystemRefCount(EntitySystem system) =>
        systemsReferenceCount[system] = systemsReferenceCount.GetValueOrDefault(system) + 1;

    private int DecrementSystemRefCount(EntitySystem system)
    {
        var count = systemsReferenceCount.GetValueOrDefault(system) - 1;
        if (count > 0)
        {
            return systemsReferenceCount[system] = count;
        }

        // A system without a count gives 0 - 1 = -1: this is logged, and the returned 0 still has
        // it destroyed.
        if (count < 0)
        {
            EngineLog.Error($"Halcyon: System {system} as been released more times than it has been requested");
        }

        systemsReferenceCount.Remove(system);
        return 0;
    }

    private static bool IsRootGroup(Type type) =>
        type == typeof(InitialisationGroup) || type == typeof(SimulationGroup) || type == typeof(PresentationGroup);
}
