using Orvane.Injection;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Loads a piece of content and binds it in a container of the application for as long as the state lives.</summary>
/// <typeparam name="TInjected">What is bound: the asset itself, or a behaviour on the root of a template.</typeparam>
/// <typeparam name="TAsset">What is loaded.</typeparam>
public sealed class AddressableInjectorState<TInjected, TAsset>(object contextId, HcAddressableLoadRequest loadRequest) : IHcSessionState
    where TInjected : class
    where TAsset : class
{
    private HcAddressableAssetHandle<TAsset>? loadHandle;
    private InjectionContainer? container;

    public void InitState(IHcSession session)
    {
        if (!session.AssetManager.HasAssetLoaderFactory<HcAddressableAssetHandle<TAsset>>())
        {
            session.AssetManager.RegisterAssetLoaderFactory<HcAddressableAssetHandle<TAsset>, HcAddressableLoader<TAsset>>();
        }

        loadHandle = session.AssetManager.LoadAddressableAsset<TAsset>(loadRequest, OnLoaded);
    }

    public void DestroyState(IHcSession session)
    {
        container?.Unbind<TInjected>();
        session.AssetManager.ReleaseAsset(loadHandle!);
    }

    private void OnLoaded(HcAddressableAssetHandle<TAsset> handle)
    {
        container = ContextRoot.GetContainerByIdentifier(contextId);
        container.Bind<TInjected>().ToInstance(handle.Asset as TInjected ?? (handle.Asset as SceneObject)?.Get<TInjected>());
    }
}
