/*
 * Runs one step of a template's life in the loader's queue: the constructor used decides whether
 * the inherited DoRequest calls Load or Unload. A load ends later, when the content system calls
 * Finish, which must complete the request on every path or the queue stands still. An unload ends
 * at once, and the base class completes it.
 */
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Orvane.Flow;

/// <summary>Makes an instance of a template by its address, or gives one back.</summary>
public sealed class AddressablePrefabAssetRequest : AssetRequest
{
    private readonly ContentAddress prefabReference;
    private readonly SceneObject? parent;

    public AddressablePrefabAssetRequest(ContentAddress prefabReference, SceneObject? parent)
    {
        Type = RequestType.Load;
        this.prefabReference = prefabReference;
        this.parent = parent;
    }

    public AddressablePrefabAssetRequest(SceneObject prefab)
    {
        Type = RequestType.Unload;
        Prefab = prefab;
    }

    /// <summary>The instance.</summary>
    public SceneObject? Prefab { get; private set; }

    protected override void Load() => Runtime.Current.Content.Instantiate(prefabReference, parent).Completed += Finish;

    /// <summary>
    /// Only the unloading constructor leads here, and it has set Prefab.
    /// </summary>
    protected override void Unload() => Runtime.Current.Content.ReleaseInstance(Prefab!);

    private void Finish(LoadOperation<SceneObject> operation)
    {
        if (operation.Status == LoadStatus.Failed)
        {
            EngineLog.Error("Failed to load addressable prefab");
            Complete(RequestStatus.Failed);
            return;
        }

        Prefab = operation.Result;
        // Nobody will take over the instance, so it is given back here. The request still ends as
        // Done, which lets the loader go on to the next one.
        if (IsAbandoned)
        {
            operation.Release();
        }

        Complete(RequestStatus.Done);
    }
}
