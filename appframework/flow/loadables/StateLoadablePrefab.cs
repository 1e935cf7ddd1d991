/*
 * Copies a template that is already in memory, so no request is queued and the base class's Load
 * has its final state, Loaded or Error, when it returns.
 */
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Orvane.Flow;

/// <summary>A template that is loaded together with the graph.</summary>
[Authored]
public sealed class StateLoadablePrefab : StateLoadablePrefabBase
{
    public SceneObject? PrefabToInstantiate { get; set; }

    public override string ToString() => $"Loadable Prefab '{PrefabToInstantiate?.Name ?? "unknown"}'";

    protected override void Instantiate(SceneObject? sceneRoot)
    {
        if (PrefabToInstantiate is null)
        {
            EngineLog.Error($"A state is to load a template, but none is set: {this}");
            // Reports Error to the callback; the base class then skips Remove on unload.
            Fail();
            return;
        }

        FinishInstance(SceneObject.Instantiate(PrefabToInstantiate, sceneRoot));
    }

    /// <summary>
    /// Destroys the copy only, not the template; null is ignored.
    /// </summary>
    protected override void Remove(SceneObject? createdObject) => createdObject?.Destroy();
}
