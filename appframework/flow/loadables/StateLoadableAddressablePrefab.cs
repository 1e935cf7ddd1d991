/*
 * Loads and gives back its template through the shared loader, so both wait their turn behind the
 * requests of other states. Instantiate queues a load, OnLoaded hands the instance to the base
 * class, and Remove queues the unload or abandons a load that is still under way.
 */
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Orvane.Flow;

/// <summary>A template that is loaded by its address when the state needs it.</summary>
public sealed class StateLoadableAddressablePrefab : StateLoadablePrefabBase
{
    /// <summary>
    /// Set only while a load is queued or running.
    /// </summary>
    private AddressablePrefabAssetRequest? request;

    public ContentReference<SceneObject> AssetReferenceSceneObject { get; set; } = new("");

    public override string ToString() =>
        $"Loadable Addressable Prefab '{(AssetReferenceSceneObject.IsValid ? AssetReferenceSceneObject.AssetGuid : "unknown")}'";

    protected override void Instantiate(SceneObject? sceneRoot)
    {
        request = new AddressablePrefabAssetRequest(AssetReferenceSceneObject, sceneRoot);
        // Must come before the request is queued, as an idle loader starts it at once and it may
        // fail within that call.
        request.OnComplete += OnLoaded;
        StateAssetLoader.Instance().EnqueueRequest(request);
    }

    protected override void Remove(SceneObject? createdObject)
    {
        // The load can't be recalled. Unsubscribing keeps a late result from reaching this object,
        // and the mark makes the request release the instance itself.
        if (request is not null)
        {
            request.OnComplete -= OnLoaded;
            request.TombStone();
            request = null;
        }

        if (createdObject is null)
        {
            EngineLog.Error("Could not unload prefab because its handle is invalid");
            return;
        }

        StateAssetLoader.Instance().EnqueueRequest(new AddressablePrefabAssetRequest(createdObject));
    }

    private void OnLoaded(AssetRequest completed)
    {
        request = null;
        if (completed.Status != AssetRequest.RequestStatus.Done)
        {
            Fail();
            return;
        }

        // The content system marks its copies; the real name is in front.
        var instance = ((AddressablePrefabAssetRequest)completed).Prefab!;
        // The cut goes by length: with a suffix of 7 characters, a name of 12 keeps its first 5,
        // and one of 7 or fewer stays whole. It comes before FinishInstance, whose callback then
        // sees the short name.
        if (instance.Name.Length > ContentSystem.CopySuffix.Length)
        {
            instance.Name = instance.Name[..^ContentSystem.CopySuffix.Length];
        }

        FinishInstance(instance);
    }
}
