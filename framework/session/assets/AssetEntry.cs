namespace Zell.Halcyon.Session;

internal enum AssetEntryState
{
    New,
    Loading,
    Loaded,
    Failed,
    Released,
}

/// <summary>One asset of the asset manager, from its first request to its last release.</summary>
internal sealed class AssetEntry(IHcAssetLoader loader, IHcAssetHandle handle)
{
    private Action<IHcAssetHandle>? completedCallback;

    public IHcAssetLoader Loader => loader;

    public IHcAssetHandle Handle => handle;

    public AssetEntryState State { get; private set; }

    public int ReferenceCount { get; set; }

    public bool BlockSimulation { get; private set; }

    public int TagMask { get; private set; }

    public void Count(IHcAssetLoadRequest request)
    {
        ReferenceCount++;
        BlockSimulation |= request.BlockSimulationUntilLoaded;
        TagMask |= request.AssetUsageMask;
    }

    public void BeginLoad(IHcAssetLoadRequest request)
    {
        if (State == AssetEntryState.Failed)
        {
            loader.Unload();
        }

        loader.BeginLoad(request);
        State = AssetEntryState.Loading;
    }

    public void Update()
    {
        if (State == AssetEntryState.Loading)
        {
            loader.Update();
            State = loader.LoadingState switch
            {
                HcAssetLoadingState.Loading => AssetEntryState.Loading,
                HcAssetLoadingState.Loaded => AssetEntryState.Loaded,
                _ => AssetEntryState.Failed,
            };
        }
    }

    /// <summary>Calls back at once when the asset is there, else when it arrives.</summary>
    public void WhenCompleted(Action<IHcAssetHandle> callback)
    {
        if (State == AssetEntryState.Loaded)
        {
            callback(handle);
        }
        else
        {
            completedCallback += callback;
        }
    }

    public void TellCompleted()
    {
        completedCallback?.Invoke(handle);
        completedCallback = null;
    }

    /// <summary>Unloads even when the loader does not say yet that it loads: what it began would arrive all the same.</summary>
    public void Release()
    {
        State = AssetEntryState.Released;
        completedCallback = null;
        loader.Unload();
    }
}
