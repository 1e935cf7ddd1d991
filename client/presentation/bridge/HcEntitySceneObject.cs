using Zell.Engine.Entities;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>An entity and the scene object that shows it.</summary>
public readonly record struct HcEntitySceneObject(Entity entity, SceneObject? sceneObject);

/// <summary>On every entity that is shown: its scene object.</summary>
public sealed class HcEntitySceneObjectComponent(SceneObject sceneObject) : IComponent
{
    public readonly SceneObject sceneObject = sceneObject;
}

public static class HcEntitySceneObjectComponentUtils
{
    /// <summary>The scene object that shows the entity; nothing while there is none.</summary>
    public static SceneObject? GetEntitySceneObject(EntityManager entityManager, Entity entity) =>
        entityManager.TryRead<HcEntitySceneObjectComponent>(entity, out var component) ? component.sceneObject : null;
}
