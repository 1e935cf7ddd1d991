using Zell.Engine.Entities;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>
/// Copies one side of an entity onto the scene object that shows it. What it tells on the object is looked up once; a template may
/// leave out what it does not need.
/// </summary>
public abstract class HcEntitySceneObjectExporter
{
    private EntityManager entityManager = null!;

    public Entity ExportEntity { get; private set; }

    public SceneObject ExportSceneObject { get; private set; } = null!;

    public IHcSession HalcyonSession { get; private set; } = null!;

    internal void Init(SceneObject sceneObject, EntityManager entities, Entity entity, IHcSession session) =>
        (ExportSceneObject, entityManager, ExportEntity, HalcyonSession) = (sceneObject, entities, entity, session);

    /// <summary>Once for each entity, when its scene object is there.</summary>
    public virtual void OnCreate()
    {
    }

    /// <summary>Once in each frame that simulated.</summary>
    public virtual void OnExport()
    {
    }

    /// <summary>Every frame.</summary>
    /// <param name="frameAlpha">How far the frame lies between the two latest ticks that a frame has seen.</param>
    public virtual void OnUpdate(float frameAlpha)
    {
    }

    /// <summary>Once for each entity, when its scene object goes. The entity may be gone already, so nothing of it can be read.</summary>
    public virtual void OnDestroy()
    {
    }

    protected ref readonly T GetComponentData<T>() where T : IComponent => ref entityManager.Read<T>(ExportEntity);

    protected ref readonly T GetComponentData<T>(Entity entity) where T : IComponent => ref entityManager.Read<T>(entity);

    protected bool HasComponent<T>() where T : IComponent => entityManager.Has<T>(ExportEntity);

    protected bool HasComponent<T>(Entity entity) where T : IComponent => entityManager.Has<T>(entity);

    protected Buffer<T> GetBuffer<T>() where T : struct => entityManager.Buffer<T>(ExportEntity);

    protected SceneObject? GetEntitySceneObject(Entity entity) =>
        HcEntitySceneObjectComponentUtils.GetEntitySceneObject(entityManager, entity);
}
