using Zell.Engine.Content;

namespace Zell.Halcyon.Session;

/// <summary>Loads the factory of a state, and is that state from then on.</summary>
public sealed class HcLoadAddressableSessionStateState(ContentAddress factory, bool blockSimulationUntilLoaded) : IHcSessionState
{
    private HcAddressableAssetHandle<HcSerializedSessionStateFactory>? factoryHandle;
    private IHcSessionState? childState;
    private bool isDestroyed;

    public void InitState(IHcSession session)
    {
        var request = new HcAddressableLoadRequest(factory, blockSimulationUntilLoaded: blockSimulationUntilLoaded);
        var handle = session.AssetManager.LoadAddressableAsset<HcSerializedSessionStateFactory>(
            request, loaded => OnFactoryLoaded(session, loaded));

        // A factory that somebody else holds arrives during the call, and has been given back by now.
        factoryHandle = childState is null ? handle : null;
    }

    public void DestroyState(IHcSession session)
    {
        isDestroyed = true;
        if (factoryHandle is not null)
        {
            session.AssetManager.ReleaseAsset(factoryHandle);
        }

        childState?.DestroyState(session);
    }

    /// <summary>The factory is needed only until its state exists. The state itself loads what it needs.</summary>
    private void OnFactoryLoaded(IHcSession session, HcAddressableAssetHandle<HcSerializedSessionStateFactory> handle)
    {
        if (isDestroyed)
        {
            // Others still wait for the same factory, and so it came.
            return;
        }

        childState = handle.Asset!.Create();
        factoryHandle = null;
        session.AssetManager.ReleaseAsset(handle);
        childState.InitState(session);
    }
}
