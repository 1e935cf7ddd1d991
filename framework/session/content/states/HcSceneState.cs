using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Halcyon.Session;

/// <summary>Brings a scene and takes it away again.</summary>
public sealed class HcSceneState(HcAddressableLoadRequest loadRequest, bool setActiveOnLoad) : IHcSessionState
{
    private HcAddressableAssetHandle<Scene>? loadHandle;

    public void InitState(IHcSession session) => loadHandle = session.AssetManager.LoadAddressableAsset<Scene>(loadRequest, OnLoaded);

    public void DestroyState(IHcSession session) => session.AssetManager.ReleaseAsset(loadHandle!);

    private void OnLoaded(HcAddressableAssetHandle<Scene> handle)
    {
        if (setActiveOnLoad)
        {
            Runtime.Current.Scenes.ActiveScene = handle.Asset!;
        }
    }
}

public sealed class HcSceneStateFactory : HcSerializedSessionStateFactory
{
    public HcAddressableReference<Scene> sceneReference;

    public bool blockSimulationUntilLoaded;

    public bool setActiveOnLoad;

    public int assetUsageMask;

    public override IHcSessionState Create() =>
        new HcSceneState(new HcAddressableLoadRequest(sceneReference, assetUsageMask, blockSimulationUntilLoaded), setActiveOnLoad);
}
