using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>
/// Gives every entity of one kind a scene object made from the template that its <see cref="VisualPrefabGuid"/> names, keeps it
/// up to date through exporters, and takes it away with the entity. An entity whose template is not registered waits for it.
/// </summary>
/// <typeparam name="TCom">The marker of the kind.</typeparam>
/// <typeparam name="TExport">The kind's mark on entities that are shown.</typeparam>
[UpdateIn<HcSceneObjectPresentationGroup>, UpdateAfter<HcEntitySceneObjectInterpolationSystem>, UpdateAlways]
public abstract class HcEntitySceneObjectExportSystem<TCom, TExport> : EntitySystem, IHcEntitySceneObjectExportSystem
    where TCom : IComponent
    where TExport : struct, IHcEntitySceneObjectExport
{
    private readonly Query createdQuery;
    private readonly Query destroyedQuery;
    private readonly Query updateQuery;
    private readonly Query forcedDestroyQuery;
    private readonly Dictionary<Hash128, VisualPrefabEntry> loadedVisualPrefabs = [];
    private readonly SceneObjectEntityContainer activeSceneObjectExports;
    private uint lastSimulationTick;
    private IHcSession session = null!;

    /// <param name="world">The world of the session.</param>
    /// <param name="capacity">How many entities of the kind are usual at one time. There may be more.</param>
    protected HcEntitySceneObjectExportSystem(World world, int capacity) : base(world)
    {
        createdQuery = world.Query<TCom, VisualPrefabGuid>().Without<TExport>();
        destroyedQuery = world.Query<TExport>().Without<TCom, VisualPrefabGuid>();
        updateQuery = world.Query<TCom, TExport, VisualPrefabGuid>();
        forcedDestroyQuery = world.Query<TExport>();
        activeSceneObjectExports = new SceneObjectEntityContainer(Entities, capacity);
    }

    public IHcEntitySceneObjectsProvider EntitySceneObjectsProvider => activeSceneObjectExports;

    public void SetHalcyonSession(IHcSession halcyonSession) => session = halcyonSession;

    public void RegisterPrefab(Hash128 guid, SceneObject prefab)
    {
        loadedVisualPrefabs.TryAdd(guid, new VisualPrefabEntry(prefab));
        loadedVisualPrefabs[guid].ReferenceCount++;
    }

    public void UnregisterPrefab(Hash128 guid)
    {
        if (loadedVisualPrefabs.TryGetValue(guid, out var entry) && --entry.ReferenceCount == 0)
        {
            loadedVisualPrefabs.Remove(guid);
        }
    }

    public bool HasPrefab(Hash128 guid) => loadedVisualPrefabs.ContainsKey(guid);

    /// <summary>New exporters for one scene object, in the order in which they are called.</summary>
    protected abstract HcEntitySceneObjectExporter[] CreateExporters();

    protected override void OnUpdate()
    {
        var time = Entities.Singleton<HcTime>();
        var isNewTick = time.simulationTick != lastSimulationTick;
        lastSimulationTick = time.simulationTick;
        if (isNewTick)
        {
            foreach (var entity in createdQuery.CopyEntities())
            {
                Show(entity);
            }
        }

        foreach (var entity in destroyedQuery.CopyEntities())
        {
            StopShowing(entity);
        }

        foreach (var entity in updateQuery.CopyEntities())
        {
            Update(activeSceneObjectExports.GetExporters(Entities.Read<TExport>(entity).Index), isNewTick, time.stretchedFrameAlpha);
        }
    }

    protected override void OnDestroy()
    {
        foreach (var entity in forcedDestroyQuery.CopyEntities())
        {
            StopShowing(entity);
            Entities.Remove<HcEntitySceneObjectComponent>(entity);
        }
    }

    private static void Update(HcEntitySceneObjectExporter[] exporters, bool isNewTick, float frameAlpha)
    {
        if (isNewTick)
        {
            foreach (var exporter in exporters)
            {
                exporter.OnExport();
            }
        }

        foreach (var exporter in exporters)
        {
            exporter.OnUpdate(frameAlpha);
        }
    }

    private void Show(Entity entity)
    {
        if (!loadedVisualPrefabs.TryGetValue(Entities.Read<VisualPrefabGuid>(entity).guid, out var entry))
        {
            return;
        }

        var sceneObject = SceneObject.Instantiate(entry.Prefab, World.System<HcSceneObjectPresentationGroup>().InjectionScene);
        var exporters = CreateExporters();
        foreach (var exporter in exporters)
        {
            exporter.Init(sceneObject, Entities, entity, session);
        }

        foreach (var exporter in exporters)
        {
            exporter.OnCreate();
        }

        Entities.Add(entity, new TExport { Index = activeSceneObjectExports.Add(new HcEntitySceneObject(entity, sceneObject), exporters) });
        Entities.Add(entity, new HcEntitySceneObjectComponent(sceneObject));
    }

    private void StopShowing(Entity entity)
    {
        var index = Entities.Read<TExport>(entity).Index;
        var exporters = activeSceneObjectExports.GetExporters(index);
        activeSceneObjectExports.GetSceneObject(index).sceneObject!.Destroy();
        activeSceneObjectExports.Remove(index);
        foreach (var exporter in exporters)
        {
            exporter.OnDestroy();
        }

        Entities.Remove<TExport>(entity);
    }

    private sealed class VisualPrefabEntry(SceneObject prefab)
    {
        public SceneObject Prefab => prefab;

        public int ReferenceCount { get; set; }
    }
}
