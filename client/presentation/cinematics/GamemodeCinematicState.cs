/*
 * Loads the cinematics prefab that LevelPresentationState names, creates an instance of it and
 * lets that follow the state changes of the gamemode. InitState starts the load,
 * OnCinematicsPrefabLoaded creates and connects the instance, and DestroyState disconnects and
 * destroys it and releases the asset. Without a valid prefab reference nothing is loaded and
 * DestroyState has nothing to do.
 */
using Zell.Clankers.Simulation;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Brings the shots that a level has for the phases of a match, if it has any.</summary>
public sealed class GamemodeCinematicState : IHcSessionState
{
    private IHcSession session = null!;
    private HcAddressableAssetHandle<SceneObject>? gamemodeCinematicsLoadHandle;
    private GamemodeCinematicsBehaviour? gamemodeCinematicsBehaviour;

    public void InitState(IHcSession halcyonSession)
    {
        session = halcyonSession;
        if (session.GetSessionState<LevelPresentationState>()?.GamemodeCinematicsPrefabReference is { IsValid: true } prefab)
        {
            var request = new HcAddressableLoadRequest(prefab, blockSimulationUntilLoaded: true);
            gamemodeCinematicsLoadHandle = session.AssetManager.LoadAddressableAsset<SceneObject>(request, OnCinematicsPrefabLoaded);
        }
    }

    public void DestroyState(IHcSession halcyonSession)
    {
        // Null if no prefab was named or the load has not come back yet; the handle is therefore
        // checked separately below.
        if (gamemodeCinematicsBehaviour is not null)
        {
            if (session.GetSessionState<GamemodeSimulationState>() is { } gamemode)
            {
                gamemode.GamemodeStateChanged -= gamemodeCinematicsBehaviour.EnterState;
            }

            // The instance goes before the asset it was made from is released.
            gamemodeCinematicsBehaviour.Owner.Destroy();
        }

        if (gamemodeCinematicsLoadHandle is not null)
        {
            session.AssetManager.ReleaseAsset(gamemodeCinematicsLoadHandle);
        }
    }

    private void OnCinematicsPrefabLoaded(HcAddressableAssetHandle<SceneObject> handle)
    {
        var scene = session.GetSessionState<HcSceneObjectPresentationState>()?.InjectionScene;
        var instance = scene is null ? SceneObject.Instantiate(handle.Asset!) : SceneObject.Instantiate(handle.Asset!, scene);
        gamemodeCinematicsBehaviour = instance.GetRequired<GamemodeCinematicsBehaviour>();
        // Init comes before EnterState is subscribed or called, so the behaviour has been given
        // its session when the first state arrives.
        gamemodeCinematicsBehaviour.Init(session);
        if (session.GetSessionState<GamemodeSimulationState>() is { } gamemode)
        {
            gamemode.GamemodeStateChanged += gamemodeCinematicsBehaviour.EnterState;

            // Who comes late must not wait for the next change.
            gamemodeCinematicsBehaviour.EnterState(gamemode.CurrentGamemodeState);
        }
    }
}
