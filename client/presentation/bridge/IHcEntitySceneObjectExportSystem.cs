using Zell.Engine.Entities;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Shows the entities of one kind by the templates that are registered with it.</summary>
public interface IHcEntitySceneObjectExportSystem
{
    /// <summary>Who wants to find the scene objects of this kind looks here.</summary>
    IHcEntitySceneObjectsProvider EntitySceneObjectsProvider { get; }

    /// <summary>The session that exporters made from now on are given.</summary>
    void SetHalcyonSession(IHcSession session);

    /// <summary>
    /// Lets entities with that <see cref="Simulation.VisualPrefabGuid"/> be seen. Registered again, the first template stays.
    /// </summary>
    void RegisterPrefab(Hash128 guid, SceneObject prefab);

    /// <summary>Takes one registration back. What has been made from the template stays.</summary>
    void UnregisterPrefab(Hash128 guid);

    bool HasPrefab(Hash128 guid);
}

/// <summary>On every entity of a kind that is shown: its slot among the scene objects of the kind.</summary>
public interface IHcEntitySceneObjectExport : ICleanupComponent
{
    int Index { get; set; }
}

/// <summary>The scene objects of one kind of entity, side by side.</summary>
public interface IHcEntitySceneObjectsProvider
{
    int Count { get; }

    /// <summary>Their order changes when one goes.</summary>
    ReadOnlySpan<HcEntitySceneObject> EntitySceneObjects { get; }

    /// <summary>Rises with every scene object that comes or goes.</summary>
    ulong Version { get; }

    ref readonly T GetEntityComponent<T>(Entity entity) where T : IComponent;

    ref readonly T GetEntityComponent<T>(HcEntitySceneObject shown) where T : IComponent => ref GetEntityComponent<T>(shown.entity);

    bool HasEntityComponent<T>(Entity entity) where T : IComponent;

    bool HasEntityComponent<T>(HcEntitySceneObject shown) where T : IComponent => HasEntityComponent<T>(shown.entity);

    Buffer<T> GetEntityBuffer<T>(Entity entity) where T : struct;

    Buffer<T> GetEntityBuffer<T>(HcEntitySceneObject shown) where T : struct => GetEntityBuffer<T>(shown.entity);
}
