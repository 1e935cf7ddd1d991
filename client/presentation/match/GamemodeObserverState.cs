using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Shows an observer the display of the game mode, if that has one. It comes after <see cref="GameObserverState"/>.</summary>
public sealed class GamemodeObserverState : IHcObserverState
{
    private GameObserverState? gameObserverState;
    private HcAddressableAssetHandle<SceneObject>? loadHandle;
    private SceneObject? hud;

    /// <summary>Whom the observer watches; 0 while it is nobody.</summary>
    public int TargetPlayerId => gameObserverState?.TargetPlayerId ?? 0;

    public void InitState(IHcSession session, IHcObserver observer)
    {
        gameObserverState = observer.GetObserverState<GameObserverState>();
        if (session.GetSessionState<GamemodePresentationState>()?.GamemodeHudPrefabReference is not { IsValid: true } prefab)
        {
            return;
        }

        var request = new HcAddressableLoadRequest(prefab, blockSimulationUntilLoaded: true);
        loadHandle = session.AssetManager.LoadAddressableAsset<SceneObject>(request, loaded =>
        {
            hud = SceneObject.Instantiate(loaded.Asset!, session.GetSessionState<HcSceneObjectPresentationState>()!.InjectionScene);
            foreach (var behaviour in hud.GetAll<GamemodeObserverBehaviourBase>())
            {
                behaviour.Init(session, this);
            }
        });
    }

    public void DestroyState(IHcSession session, IHcObserver observer)
    {
        hud?.Destroy();
        if (loadHandle is not null)
        {
            session.AssetManager.ReleaseAsset(loadHandle);
        }
    }
}
