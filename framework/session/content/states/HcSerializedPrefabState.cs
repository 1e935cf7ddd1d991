using Zell.Engine.Diagnostics;

namespace Zell.Halcyon.Session;

/// <summary>Brings a template of entities into the session's world.</summary>
public sealed class HcSerializedPrefabState(HcAddressableLoadRequest loadRequest) : IHcSessionState
{
    public HcAddressableAssetHandle<HcSerializedPrefab>? LoadHandle { get; private set; }

    public void InitState(IHcSession session) => LoadHandle = session.AssetManager.LoadAddressableAsset<HcSerializedPrefab>(loadRequest);

    public void DestroyState(IHcSession session) => session.AssetManager.ReleaseAsset(LoadHandle!);

    /// <summary>The identity of the template, which is known when it is loaded.</summary>
    public Hash128 GetPrefabGuid()
    {
        if (LoadHandle is { LoadingState: HcAssetLoadingState.Loaded, Asset: { } prefab })
        {
            return prefab.PrefabAssetGuid;
        }

        EngineLog.Error("Tried to get prefab guid, but prefab asset hasn't loaded");
        return default;
    }
}

public sealed class HcSerializedPrefabStateFactory : HcSerializedSessionStateFactory
{
    public HcAddressableReference<HcSerializedPrefab> serializedPrefab;

    public int assetUsageMask;

    public override IHcSessionState Create() =>
        new HcSerializedPrefabState(new HcAddressableLoadRequest(serializedPrefab, assetUsageMask, blockSimulationUntilLoaded: true));
}
