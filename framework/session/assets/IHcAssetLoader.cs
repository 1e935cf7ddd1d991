namespace Zell.Halcyon.Session;

public enum HcAssetLoadingState
{
    Unloaded = 0,
    Loading = 1,
    Loaded = 2,
    Error = 3,
}

/// <summary>What is to be loaded. Requests with the same key share one load.</summary>
public interface IHcAssetLoadRequest
{
    /// <summary>Holds back the changes of the session's systems until the asset is there.</summary>
    bool BlockSimulationUntilLoaded { get; }

    /// <summary>What the asset is for, as a set of 32 bits.</summary>
    int AssetUsageMask { get; }

    string UniqueKey { get; }
}

/// <summary>What a requester holds of an asset. It is given back with <see cref="IHcAssetManager.ReleaseAsset(IHcAssetHandle)"/>.</summary>
public interface IHcAssetHandle
{
    HcAssetLoadingState LoadingState { get; }

    string UniqueKey { get; }
}

/// <summary>Loads one asset for the asset manager.</summary>
public interface IHcAssetLoader
{
    HcAssetLoadingState LoadingState { get; }

    /// <summary>Why loading failed.</summary>
    Exception? LoadException { get; }

    IHcAssetHandle CreateHandle(IHcAssetLoadRequest request);

    /// <summary>Begins to load, also again after a load that failed.</summary>
    void BeginLoad(IHcAssetLoadRequest request);

    /// <summary>Brings <see cref="LoadingState"/> up to date; called once a frame while the asset loads.</summary>
    void Update();

    /// <summary>Ends a load in whatever state it is.</summary>
    void Unload();
}

public interface IHcAssetLoaderFactory
{
    IHcAssetLoader Create();
}
