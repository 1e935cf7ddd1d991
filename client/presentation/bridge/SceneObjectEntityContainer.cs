using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>The scene objects of one kind of entity with their exporters.</summary>
internal sealed class SceneObjectEntityContainer(EntityManager entityManager, int capacity) : IHcEntitySceneObjectsProvider
{
    private readonly UnsafeSlotMap<HcEntitySceneObject, HcEntitySceneObjectExporter[]> slots = new(capacity);

    public int Count => slots.Count;

    public ReadOnlySpan<HcEntitySceneObject> EntitySceneObjects => slots.Data0;

    public ulong Version { get; private set; }

    public int Add(HcEntitySceneObject shown, HcEntitySceneObjectExporter[] exporters)
    {
        Version++;
        return slots.Add(shown, exporters);
    }

    public void Remove(int index)
    {
        Version++;
        slots.Remove(index);
    }

    public HcEntitySceneObject GetSceneObject(int index) => slots.Get0(index);

    public HcEntitySceneObjectExporter[] GetExporters(int index) => slots.Get1(index);

    public ref readonly T GetEntityComponent<T>(Entity entity) where T : IComponent => ref entityManager.Read<T>(entity);

    public bool HasEntityComponent<T>(Entity entity) where T : IComponent => entityManager.Has<T>(entity);

    public Buffer<T> GetEntityBuffer<T>(Entity entity) where T : struct => entityManager.Buffer<T>(entity);
}
