namespace Zell.Halcyon.Session;

/// <summary>Loads several factories and, when all are there, is the states that they make, in the order of their references.</summary>
public class HcAddressableSessionStateGroup(
    IReadOnlyList<HcAddressableReference<HcSerializedSessionStateFactory>> childStateFactoryReferences,
    int assetUsageMask,
    bool blockSimulationUntilLoaded) : IHcSessionState
{
    private readonly Queue<HcAddressableAssetHandle<HcSerializedSessionStateFactory>> handles = [];
    private readonly List<IHcSessionState> childStates = [];

    public virtual void InitState(IHcSession session)
    {
        var assets = session.AssetManager;
        foreach (var reference in childStateFactoryReferences)
        {
            var request = new HcAddressableLoadRequest(reference, assetUsageMask, blockSimulationUntilLoaded);
            handles.Enqueue(assets.LoadAddressableAsset<HcSerializedSessionStateFactory>(request, _ => OnFactoryLoaded(session)));
        }

        // Factories that somebody else holds are there already, and told so before their handles were kept.
        OnFactoryLoaded(session);
    }

    public virtual void DestroyState(IHcSession session)
    {
        while (handles.TryDequeue(out var handle))
        {
            session.AssetManager.ReleaseAsset(handle);
        }

        var failures = new Failures();
        foreach (var state in childStates)
        {
            failures.Catch(() => state.DestroyState(session));
        }

        childStates.Clear();
        failures.Throw();
    }

    protected virtual void OnAllFactoriesLoaded(IHcSession session)
    {
        while (handles.TryDequeue(out var handle))
        {
            var state = handle.Asset!.Create();
            session.AssetManager.ReleaseAsset(handle);
            childStates.Add(state);
            state.InitState(session);
        }
    }

    private void OnFactoryLoaded(IHcSession session)
    {
        if (handles.Count == childStateFactoryReferences.Count && handles.All(handle => handle.LoadingState == HcAssetLoadingState.Loaded))
        {
            OnAllFactoriesLoaded(session);
        }
    }
}

public sealed class HcAddressableSessionStateGroupFactory : HcSerializedSessionStateFactory
{
    public int assetUsageMask;

    public bool blockSimulationUntilLoaded;

    public HcAddressableReference<HcSerializedSessionStateFactory>[] childStates = [];

    public override IHcSessionState Create() =>
        new HcAddressableSessionStateGroup(childStates, assetUsageMask, blockSimulationUntilLoaded);
}
