using Zell.Clankers.Bots;
using Zell.Engine.Entities;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Gives an observer a camera and says whose vehicle it follows.</summary>
public sealed class GameObserverState(HcAddressableReference<SceneObject> observerPrefab, int assetUsageMask)
    : IHcObserverState, IPlayerWatcher
{
    private HcAddressableAssetHandle<SceneObject>? loadHandle;
    private IHcSession session = null!;
    private IHcPlayer? targetPlayer;

    /// <summary>There when the template has been loaded.</summary>
    public GameObserverBehaviour? ObserverBehaviourInstance { get; private set; }

    /// <summary>0 while nobody is watched; -1 for somebody who is not in the match.</summary>
    public int TargetPlayerId { get; private set; }

    public Entity TargetPlayerEntity { get; private set; }

    /// <summary>Whether the observer wants to see the players' names.</summary>
    public bool ShowPlayerNames { get; set; } = true;

    public void InitState(IHcSession halcyonSession, IHcObserver observer)
    {
        session = halcyonSession;
        var injectionScene = session.GetSessionState<HcSceneObjectPresentationState>()!.InjectionScene;
        var request = new HcAddressableLoadRequest(observerPrefab, assetUsageMask);
        loadHandle = session.AssetManager.LoadAddressableAsset<SceneObject>(request, loaded =>
        {
            ObserverBehaviourInstance = SceneObject.Instantiate(loaded.Asset!, injectionScene).GetRequired<GameObserverBehaviour>();
            ObserverBehaviourInstance.Init(session, observer);
            ObserverBehaviourInstance.WatchPlayer(targetPlayer);
        });
    }

    public void DestroyState(IHcSession halcyonSession, IHcObserver observer)
    {
        if (ObserverBehaviourInstance?.cameraBrain is { } brain)
        {
            // Who has lost the server sees the match until the curtain has closed: its last picture goes with the scene.
            brain.Enabled = false;
            brain.Transform.SetParent(null);
        }

        ObserverBehaviourInstance?.Owner.Destroy();
        session.AssetManager.ReleaseAsset(loadHandle!);
    }

    /// <summary>Follows the vehicle of a player, or nobody's.</summary>
    public void WatchPlayer(IHcPlayer? player)
    {
        targetPlayer = player;
        ObserverBehaviourInstance?.WatchPlayer(player);
        TargetPlayerEntity = player is null ? Entity.Null : session.GetPlayerEntity(player);
        TargetPlayerId = player is null ? 0 : session.GetPlayerId(player);
    }
}

public sealed class GameObserverStateFactory : HcSerializedObserverStateFactory
{
    public HcAddressableReference<SceneObject> observerPrefab;

    public int assetUsageMask;

    public override IHcObserverState Create() => new GameObserverState(observerPrefab, assetUsageMask);
}
