/*
 * Keeps each shown entity and its visual in one slot map under a shared index. Add hands out that
 * index, which GetVisual and Remove take; the entity queries go straight to the EntityManager,
 * whether or not the entity has a slot here.
 */
using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>The scene objects of one kind of entity, and what belongs to each.</summary>
internal sealed class SceneObjectEntityContainer(EntityManager entityManager, int capacity) : IHcEntitySceneObjectsProvider
{
    private readonly UnsafeSlotMap<HcEntitySceneObject, SceneObjectVisual> slots = new(capacity);

    public int Count => slots.Count;

    public ReadOnlySpan<HcEntitySceneObject> EntitySceneObjects => slots.Data0;

    /// <summary>
    /// Counts comings and goings alike: from 0, three adds and one removal give 4, while Count is
    /// 2.
    /// </summary>
    public ulong Version { get; private set; }

    public int Add(Entity entity, SceneObjectVisual visual)
    {
        Version++;
        return slots.Add(new HcEntitySceneObject(entity, visual.SceneObject), visual);
    }

    public void Remove(int index)
    {
        Version++;
        slots.Remove(index);
    }

    public SceneObjectVisual GetVisual(int index) => slots.Get1(index);

    public ref readonly T GetEntityComponent<T>(Entity entity) where T : IComponent => ref entityManager.Read<T>(entity);

    public bool HasEntityComponent<T>(Entity entity) where T : IComponent => entityManager.Has<T>(entity);

    public Buffer<T> GetEntityBuffer<T>(Entity entity) where T : struct => entityManager.Buffer<T>(entity);
}
