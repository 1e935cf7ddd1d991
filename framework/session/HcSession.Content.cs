/*
 * Teaches the content system to read serialized prefabs and sub-scenes, and the asset manager to
 * make a loader for each kind of asset handle.
 */
using Zell.Engine.Content;
using Zell.Engine.Entities;
using Zell.Engine.Scenes;

namespace Zell.Halcyon.Session;

/// <summary>What the session's asset manager can load.</summary>
public sealed partial class HcSession
{
    private void RegisterLoaders(ContentSystem content, World world)
    {
        content.Register(file => new HcSerializedPrefab(file));
        content.Register(file => new HcSerializedSubScene(file));
        Register(() => new HcAddressablePrefabLoader(world));
        Register(() => new HcAddressableSubSceneLoader(world));
        Register<Scene>(() => new HcAddressableSceneLoader());
        Register(() => new HcAddressableLoader<SceneObject>());
        Register(() => new HcAddressableLoader<HcSerializedSessionStateFactory>());

        // Ties the factory to the handle type of T. The compiler infers T from the loader that the
        // lambda returns, unless the call names it.
        void Register<T>(Func<HcAddressableLoader<T>> create) where T : class =>
            assetManager.RegisterAssetLoaderFactory<HcAddressableAssetHandle<T>>(create);
    }
}
