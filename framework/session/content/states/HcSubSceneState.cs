namespace Zell.Halcyon.Session;

/// <summary>Brings the entities of a level into the session's world.</summary>
public sealed class HcSubSceneState(HcAddressableLoadRequest loadRequest) : IHcSessionState
{
    public HcAddressableAssetHandle<HcSerializedSubScene>? LoadHandle { get; private set; }

    public void InitState(IHcSession session) => LoadHandle = session.AssetManager.LoadAddressableAsset<HcSerializedSubScene>(loadRequest);

    public void DestroyState(IHcSession session) => session.AssetManager.ReleaseAsset(LoadHandle!);
}

public sealed class HcSerializedSubSceneStateFactory : HcSerializedSessionStateFactory
{
    public HcAddressableReference<HcSerializedSubScene> serializedSubScene;

    public int assetUsageMask;

    public override IHcSessionState Create() =>
        new HcSubSceneState(new HcAddressableLoadRequest(serializedSubScene, assetUsageMask, blockSimulationUntilLoaded: true));
}
