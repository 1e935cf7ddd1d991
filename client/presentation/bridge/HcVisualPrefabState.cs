/*
 * Loads a visual template and obtains the export system that shows its entities, two steps that
 * may finish in either order. InitState starts both; OnPrefabLoaded and OnModifyWorld each keep
 * their own result and register the template only if the other's is already there, so the later
 * one does it. DestroyState takes back only what was registered.
 */
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Brings one visual template into a session and lets the entities that name it be seen.</summary>
/// <typeparam name="TExportSystem">What shows the entities of the kind.</typeparam>
/// <typeparam name="TPrefabInstance">The marker of the kind.</typeparam>
public sealed class HcVisualPrefabState<TExportSystem, TPrefabInstance>(HcAddressableLoadRequest loadRequest) : IHcSessionState
    where TExportSystem : EntitySystem, IHcEntitySceneObjectExportSystem
    where TPrefabInstance : IComponent
{
    private HcAddressableAssetHandle<SceneObject>? loadHandle;
    private SceneObject? prefab;
    /// <summary>
    /// Set together with prefab, so it means something only while prefab is not null.
    /// </summary>
    private Hash128 prefabGuid;
    private TExportSystem? exportSystem;
    private bool isDestroyed;

    public void InitState(IHcSession session)
    {
        loadHandle = session.AssetManager.LoadAddressableAsset<SceneObject>(loadRequest, OnPrefabLoaded);
        session.QueueWorldModifier(OnModifyWorld);
    }

    public void DestroyState(IHcSession session)
    {
        isDestroyed = true;
        session.AssetManager.ReleaseAsset(loadHandle!);
        // Without a system the world modifier has not got as far as registering the provider or
        // the template, so there is nothing to take back.
        if (exportSystem is null)
        {
            return;
        }

        session.GetSessionState<HcSceneObjectPresentationState>()?.UnregisterSceneObjectProvider<TPrefabInstance>();
        if (prefab is not null)
        {
            exportSystem.UnregisterPrefab(prefabGuid);
        }
    }

    private void OnPrefabLoaded(HcAddressableAssetHandle<SceneObject> handle)
    {
        prefab = handle.Asset!;
        prefabGuid = VisualPrefabGuid.Of(loadRequest.Address);
        exportSystem?.RegisterPrefab(prefabGuid, prefab);
    }

    private void OnModifyWorld(IHcSession session, IHcWorldModifyContext context)
    {
        // The queued modifier may still run after DestroyState; registering then would leave a
        // provider and a template that nobody takes back.
        if (isDestroyed)
        {
            return;
        }

        // It stays until the world ends, with everything that it shows.
        exportSystem = context.RequestSystem<TExportSystem>();
        exportSystem.SetHalcyonSession(session);
        session.GetSessionState<HcSceneObjectPresentationState>()!
            .RegisterSceneObjectProvider<TPrefabInstance>(exportSystem.EntitySceneObjectsProvider);
        if (prefab is not null)
        {
            exportSystem.RegisterPrefab(prefabGuid, prefab);
        }
    }
}
