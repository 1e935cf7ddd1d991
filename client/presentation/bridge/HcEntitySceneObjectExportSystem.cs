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
    private readonly Dictionary<Hash128, VisualPrefab> loadedVisualPrefabs = [];
    private readonly SceneObjectEntityContainer activeSceneObjectExports;
    private readonly int spares;
    private uint lastSimulationTick;
    private IHcSession session = null!;

    /// <param name="world">The world of the session.</param>
    /// <param name="capacity">How many entities of the kind are usual at one time. There may be more.</param>
    /// <param name="spares">
    /// For a kind that comes and goes during a match: so many scene objects of each template are made ahead, and all of them are used
    /// again. Without any, each entity gets a new one.
    /// </param>
    protected HcEntitySceneObjectExportSystem(World world, int capacity, int spares = 0) : base(world)
    {
        this.spares = spares;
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
        if (!loadedVisualPrefabs.TryGetValue(guid, out var visual))
        {
            loadedVisualPrefabs.Add(guid, visual = new VisualPrefab(prefab));
            for (var i = 0; i < spares; i++)
            {
                visual.PutAway(Make(visual));
            }
        }

        visual.ReferenceCount++;
    }

    public void UnregisterPrefab(Hash128 guid)
    {
        if (loadedVisualPrefabs.TryGetValue(guid, out var visual) && --visual.ReferenceCount == 0)
        {
            loadedVisualPrefabs.Remove(guid);
            visual.DestroySpares();
        }
    }

    public bool HasPrefab(Hash128 guid) => loadedVisualPrefabs.ContainsKey(guid);

    /// <summary>
    /// New exporters for one scene object, in the order in which they are called. In a kind with spares they serve one entity after
    /// another, so they begin anew in <see cref="HcEntitySceneObjectExporter.OnCreate"/>.
    /// </summary>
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
            var exporters = activeSceneObjectExports.GetVisual(Entities.Read<TExport>(entity).Index).Exporters;
            Update(exporters, isNewTick, time.stretchedFrameAlpha);
        }
    }

    protected override void OnDestroy()
    {
        foreach (var entity in forcedDestroyQuery.CopyEntities())
        {
            StopShowing(entity);
            Entities.Remove<HcEntitySceneObjectComponent>(entity);
        }

        foreach (var visual in loadedVisualPrefabs.Values)
        {
            visual.DestroySpares();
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

    private SceneObjectVisual Make(VisualPrefab prefab) => new(
        prefab, SceneObject.Instantiate(prefab.Original, World.System<HcSceneObjectPresentationGroup>().InjectionScene), CreateExporters());

    private void Show(Entity entity)
    {
        if (!loadedVisualPrefabs.TryGetValue(Entities.Read<VisualPrefabGuid>(entity).guid, out var prefab))
        {
            return;
        }

        var visual = prefab.TakeSpare() ?? Make(prefab);
        foreach (var exporter in visual.Exporters)
        {
            exporter.Init(visual.SceneObject, Entities, entity, session);
        }

        foreach (var exporter in visual.Exporters)
        {
            exporter.OnCreate();
        }

        Entities.Add(entity, new TExport { Index = activeSceneObjectExports.Add(entity, visual) });
        Entities.Add(entity, visual.Component);
    }

    private void StopShowing(Entity entity)
    {
        var index = Entities.Read<TExport>(entity).Index;
        var visual = activeSceneObjectExports.GetVisual(index);
        activeSceneObjectExports.Remove(index);
        if (spares > 0 && visual.Prefab.ReferenceCount > 0)
        {
            visual.Prefab.PutAway(visual);
        }
        else
        {
            visual.SceneObject.Destroy();
        }

        foreach (var exporter in visual.Exporters)
        {
            exporter.OnDestroy();
        }

        Entities.Remove<TExport>(entity);
    }
}
