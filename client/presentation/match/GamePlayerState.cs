using Zell.Clankers.Collections;
using Zell.Clankers.Input;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Lets the player in front of the screen drive: it brings the controls, and turns the observer to the player's vehicle.</summary>
public sealed class GamePlayerState(HcAddressableReference<SceneObject> playerPrefab, int assetUsageMask) : IHcPlayerState
{
    private HcAddressableAssetHandle<SceneObject>? loadHandle;
    private GamePlayerBehaviour? playerBehaviourInstance;

    /// <summary>The vehicles with which the player may come back after a loss.</summary>
    public IReadOnlyList<VehicleChoice> Choices { get; init; } = [];

    /// <summary>Whether the others may begin; it is never taken back.</summary>
    public bool IsReadyToPlay { get; private set; }

    public void SetReady() => IsReadyToPlay = true;

    public void RequestVehicleChange(int vehicleTypeIndex) => playerBehaviourInstance.OrNull()?.RequestVehicleChange(vehicleTypeIndex);

    public void InitState(IHcSession session, IHcPlayer player)
    {
        var injectionScene = session.GetSessionState<HcSceneObjectPresentationState>()!.InjectionScene;
        var observerState = player.GetObserverState<GameObserverState>();
        observerState?.WatchPlayer(player);
        var request = new HcAddressableLoadRequest(playerPrefab, assetUsageMask, blockSimulationUntilLoaded: true);
        loadHandle = session.AssetManager.LoadAddressableAsset<SceneObject>(request, loaded =>
        {
            playerBehaviourInstance = SceneObject.Instantiate(loaded.Asset!, injectionScene).GetRequired<GamePlayerBehaviour>();
            playerBehaviourInstance.Init(session, this, observerState);
            session.RegisterPlayerInputSampler<PlayerInputComponent>(player, playerBehaviourInstance);
        });
    }

    public void DestroyState(IHcSession session, IHcPlayer player)
    {
        if (playerBehaviourInstance.OrNull() is { } behaviour)
        {
            behaviour.Owner.Destroy();
            session.UnregisterPlayerInputSampler<PlayerInputComponent>(player);
        }

        session.AssetManager.ReleaseAsset(loadHandle!);
    }
}

public sealed class GamePlayerStateFactory : HcSerializedPlayerStateFactory
{
    public HcAddressableReference<SceneObject> playerPrefab;

    public int assetUsageMask;

    public override IHcPlayerState Create() => new GamePlayerState(playerPrefab, assetUsageMask);
}
