using Zell.Clankers.Input;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Bots;

/// <summary>Lets a bot play for a player. The session has an <see cref="AISessionState"/>.</summary>
/// <param name="playerPrefab">A scene object with an <see cref="AIPlayerBehaviour"/>.</param>
/// <param name="assetUsageMask">What the template is for.</param>
/// <param name="profile">How good the bot is; as good as the match's others, unless it is given.</param>
public sealed class AIPlayerState(HcAddressableReference<SceneObject> playerPrefab, int assetUsageMask = 0, AgentProfile? profile = null)
    : IHcPlayerState
{
    private HcAddressableAssetHandle<SceneObject>? playerPrefabHandle;
    private AIPlayerBehaviour? playerBehaviourInstance;
    private bool isDestroyed;

    public void InitState(IHcSession session, IHcPlayer player)
    {
        var aiSessionState = session.GetSessionState<AISessionState>()
            ?? throw new InvalidOperationException("Bots play only in a session with an AISessionState.");
        var request = new HcAddressableLoadRequest(playerPrefab, assetUsageMask, blockSimulationUntilLoaded: true);
        playerPrefabHandle = session.AssetManager.LoadAddressableAsset<SceneObject>(request, loaded =>
            aiSessionState.OnStateReadyCallback(_ => Sit(session, player, aiSessionState, loaded.Asset!)));
        player.GetObserverState<IPlayerWatcher>()?.WatchPlayer(player);
    }

    public void DestroyState(IHcSession session, IHcPlayer player)
    {
        isDestroyed = true;
        if (playerBehaviourInstance.OrNull() is { } behaviour)
        {
            behaviour.Owner.Destroy();
            session.UnregisterPlayerInputSampler<PlayerInputComponent>(player);
        }

        session.AssetManager.ReleaseAsset(playerPrefabHandle!);
    }

    private void Sit(IHcSession session, IHcPlayer player, AISessionState aiSessionState, SceneObject template)
    {
        if (isDestroyed)
        {
            return;
        }

        playerBehaviourInstance = SceneObject.Instantiate(template, aiSessionState.AiContainerScene).GetRequired<AIPlayerBehaviour>();
        playerBehaviourInstance.Init(session, player, aiSessionState, profile);
        session.RegisterPlayerInputSampler(player, playerBehaviourInstance);
    }
}

/// <summary>Shows somebody's match to an observer.</summary>
public interface IPlayerWatcher
{
    void WatchPlayer(IHcPlayer? player);
}
