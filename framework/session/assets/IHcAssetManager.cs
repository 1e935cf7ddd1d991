namespace Zell.Halcyon.Session;

/// <summary>A load that failed, and why. If it holds the simulation back, nothing goes on until somebody deals with it.</summary>
public readonly record struct HcAssetLoadFailure(string UniqueKey, Exception Error, bool BlocksSimulation);

/// <summary>
/// The door through which a session's content comes. Whoever asks for the same asset shares one load; the last release unloads
/// it. A handle type says which loader serves a request.
/// </summary>
public interface IHcAssetManager
{
    event Action<HcAssetLoadFailure>? LoadFailed;

    /// <summary>
    /// Whether an asset that is not there yet holds the simulation back. One that failed goes on doing so until it is released
    /// or loaded again.
    /// </summary>
    bool BlockSimulation { get; }

    /// <summary>What the assets that are being loaded are for, taken together.</summary>
    int LoadingAssetTagMask { get; }

    void RegisterAssetLoaderFactory<THandle>(IHcAssetLoaderFactory factory) where THandle : IHcAssetHandle;

    void RegisterAssetLoaderFactory<THandle>(Func<IHcAssetLoader> createFunc) where THandle : IHcAssetHandle;

    void RegisterAssetLoaderFactory<THandle, TLoader>() where THandle : IHcAssetHandle where TLoader : IHcAssetLoader, new();

    void RegisterAssetLoaderFactory(Type handleType, IHcAssetLoaderFactory factory);

    void UnregisterAssetLoaderFactory<THandle>() where THandle : IHcAssetHandle;

    void UnregisterAssetLoaderFactory(Type handleType);

    bool HasAssetLoaderFactory<THandle>() where THandle : IHcAssetHandle;

    bool HasAssetLoaderFactory(Type handleType);

    /// <summary>The handles of all assets, loaded or not, that are for any of these uses.</summary>
    List<IHcAssetHandle> GetAssetHandlesWithTagMask(int tagMask);

    /// <summary>
    /// Asks for an asset. The callback comes at once if the asset is there, else in the frame in which it arrives.
    /// </summary>
    THandle LoadAsset<THandle>(IHcAssetLoadRequest loadRequest, Action<THandle>? completedCallback = null) where THandle : IHcAssetHandle;

    /// <inheritdoc cref="LoadAsset{THandle}"/>
    IHcAssetHandle LoadAsset(Type handleType, IHcAssetLoadRequest loadRequest, Action<IHcAssetHandle>? completedCallback = null);

    /// <summary>Gives an asset back: once for each time it was asked for. True when nobody else holds it.</summary>
    bool ReleaseAsset(IHcAssetHandle assetHandle);

    /// <inheritdoc cref="ReleaseAsset(IHcAssetHandle)"/>
    bool ReleaseAsset(string uniqueKey);

    void ReleaseAllAssets();

    /// <summary>Looks after the loads; called once a frame.</summary>
    void Update();
}
