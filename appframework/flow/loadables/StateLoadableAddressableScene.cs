/*
 * Supplies the request that loads a scene by its address, and leaves the course of loading and
 * unloading to its base class.
 */
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Orvane.Flow;

/// <summary>A scene given by its address.</summary>
public sealed class StateLoadableAddressableScene : StateLoadableSceneBase
{
    public ContentReference<Scene> SceneReference { get; set; } = new("");

    public override string ToString() => $"Loadable Addressable Scene '{(SceneReference.IsValid ? SceneReference.AssetGuid : "unknown")}'";

    public override void Unload()
    {
        // Unloading in the middle of a load is only logged here; the base class unloads in either
        // case.
        if (State == AsyncLoadState.LoadInProgress)
        {
            EngineLog.Error("Could not unload scene because its handle is invalid");
        }

        base.Unload();
    }

    protected override SceneAssetRequest CreateLoadRequest() => new AddressableSceneAssetRequest(SceneReference);
}
