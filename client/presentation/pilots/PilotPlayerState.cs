using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Loads the pilot whom a player has chosen, for the player's vehicle to seat.</summary>
public sealed class PilotPlayerState(HcAddressableReference<SceneObject> pilotPrefabToLoad, int assetUsageMask) : IHcPlayerState
{
    private HcAddressableAssetHandle<SceneObject>? loadHandle;

    /// <summary>The template of the pilot, to be copied.</summary>
    public SceneObject? LoadedPrefab { get; private set; }

    public bool IsPrefabLoaded => LoadedPrefab is not null;

    public void InitState(IHcSession session, IHcPlayer player)
    {
        var request = new HcAddressableLoadRequest(pilotPrefabToLoad, assetUsageMask);
        loadHandle = session.AssetManager.LoadAddressableAsset<SceneObject>(request, loaded => LoadedPrefab = loaded.Asset);
    }

    public void DestroyState(IHcSession session, IHcPlayer player)
    {
        LoadedPrefab = null;
        session.AssetManager.ReleaseAsset(loadHandle!);
    }
}
