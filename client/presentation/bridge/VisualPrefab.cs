using Zell.Clankers.Rendering;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>A template by which entities are shown, with the scene objects made from it that wait to be used again.</summary>
internal sealed class VisualPrefab
{
    private readonly Stack<SceneObjectVisual> spares = [];

    public VisualPrefab(SceneObject original)
    {
        Original = original;

        // Also those that are switched off: a match must not stop for a model when the first soap bubble appears.
        foreach (var renderer in original.GetAllInChildren<MeshRenderer>(includeInactive: true))
        {
            renderer.Load();
        }
    }

    public SceneObject Original { get; }

    public int ReferenceCount { get; set; }

    public SceneObjectVisual? TakeSpare()
    {
        if (!spares.TryPop(out var visual))
        {
            return null;
        }

        visual.SceneObject.SetActive(true);
        return visual;
    }

    public void PutAway(SceneObjectVisual visual)
    {
        visual.SceneObject.SetActive(false);
        spares.Push(visual);
    }

    public void DestroySpares()
    {
        while (spares.TryPop(out var visual))
        {
            visual.SceneObject.Destroy();
        }
    }
}

/// <summary>A scene object that shows an entity, and what keeps it up to date.</summary>
internal sealed class SceneObjectVisual(VisualPrefab prefab, SceneObject sceneObject, HcEntitySceneObjectExporter[] exporters)
{
    public VisualPrefab Prefab => prefab;

    public SceneObject SceneObject => sceneObject;

    public HcEntitySceneObjectExporter[] Exporters => exporters;

    /// <summary>What the entity gets.</summary>
    public HcEntitySceneObjectComponent Component { get; } = new(sceneObject);
}
