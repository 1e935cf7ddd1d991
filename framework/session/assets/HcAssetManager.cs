/*
 * Shares one load among the requests with the same key and tells the session whether the
 * simulation must wait. LoadAsset finds or creates the entry, starts its loader if need be and
 * counts the request; the last ReleaseAsset unloads it. Update polls the list of pending entries,
 * runs completion callbacks and reports failures. A release takes the entry out of the dictionary
 * only, and the next Update drops it from the list. A failed entry stays in both, waiting for a
 * release or a new request.
 */
using Zell.Engine.Diagnostics;

namespace Zell.Halcyon.Session;

/// <inheritdoc cref="IHcAssetManager"/>
public sealed class HcAssetManager : IHcAssetManager
{
    /// <summary>
    /// Looked up by the exact type, so a factory for a base handle type does not serve a derived
    /// one.
    /// </summary>
    private readonly Dictionary<Type, IHcAssetLoaderFactory> loaderFactories = [];
    private readonly Dictionary<string, AssetEntry> assetEntries = [];

    /// <summary>Those that have not arrived, in the order of their first request. Released ones leave it at the next update.</summary>
    private readonly LinkedList<AssetEntry> loadingAssetEntries = [];

    public event Action<HcAssetLoadFailure>? LoadFailed;

    public bool BlockSimulation { get; private set; }

    public int LoadingAssetTagMask { get; private set; }

    public void RegisterAssetLoaderFactory<THandle>(IHcAssetLoaderFactory factory) where THandle : IHcAssetHandle =>
        RegisterAssetLoaderFactory(typeof(THandle), factory);

    public void RegisterAssetLoaderFactory<THandle>(Func<IHcAssetLoader> createFunc) where THandle : IHcAssetHandle =>
        RegisterAssetLoaderFactory<THandle>(new AssetLoaderFuncFactory(createFunc));

    public void RegisterAssetLoaderFactory<THandle, TLoader>() where THandle : IHcAssetHandle where TLoader : IHcAssetLoader, new() =>
        RegisterAssetLoaderFactory<THandle>(static () => new TLoader());

    public void RegisterAssetLoaderFactory(Type handleType, IHcAssetLoaderFactory factory)
    {
        if (!loaderFactories.TryAdd(handleType, factory))
        {
            EngineLog.Error($"Handle type: {handleType} already has an Asset Loader factory registered!");
        }
    }

    public void UnregisterAssetLoaderFactory<THandle>() where THandle : IHcAssetHandle => UnregisterAssetLoaderFactory(typeof(THandle));

    public void UnregisterAssetLoaderFactory(Type handleType) => loaderFactories.Remove(handleType);

    public bool HasAssetLoaderFactory<THandle>() where THandle : IHcAssetHandle => HasAssetLoaderFactory(typeof(THandle));

    public bool HasAssetLoaderFactory(Type handleType) => loaderFactories.ContainsKey(handleType);

    /// <summary>
    /// One shared bit is enough: an entry tagged 6 is found with mask 2 but not with 1, and mask 0
    /// finds nothing.
    /// </summary>
    public List<IHcAssetHandle> GetAssetHandlesWithTagMask(int tagMask) =>
        [.. assetEntries.Values.Where(entry => (entry.TagMask & tagMask) != 0).Select(entry => entry.Handle)];

    public THandle LoadAsset<THandle>(IHcAssetLoadRequest loadRequest, Action<THandle>? completedCallback = null)
        where THandle : IHcAssetHandle =>
        (THandle)LoadAsset(typeof(THandle), loadRequest, completedCallback is null ? null : handle => completedCallback((THandle)handle));

    public IHcAssetHandle LoadAsset(Type handleType, IHcAssetLoadRequest loadRequest, Action<IHcAssetHandle>? completedCallback = null)
    {
        var entry = assetEntries.GetValueOrDefault(loadRequest.UniqueKey) ?? CreateEntry(handleType, loadRequest);
        // The key alone finds an entry, so one made for another handle type can turn up here.
        // Throwing before the count leaves the caller nothing to release.
        if (!handleType.IsInstanceOfType(entry.Handle))
        {
            throw new InvalidOperationException(
                $"{loadRequest.UniqueKey} was requested as {handleType}, but comes as {entry.Handle.GetType()}.");
        }

        if (entry.State is AssetEntryState.New or AssetEntryState.Failed)
        {
            BeginLoad(entry, loadRequest);
        }

        // Counted only after the loader has begun without throwing, and before the callback, which
        // may run at once and release the asset again.
        entry.Count(loadRequest);
        if (completedCallback is not null)
        {
            entry.WhenCompleted(completedCallback);
        }

        return entry.Handle;
    }

    public bool ReleaseAsset(IHcAssetHandle assetHandle) => ReleaseAsset(assetHandle.UniqueKey);

    public bool ReleaseAsset(string uniqueKey)
    {
        if (!assetEntries.TryGetValue(uniqueKey, out var entry))
        {
            EngineLog.Warning($"You are trying to release an asset more times than it has been requested: UniqueKey: {uniqueKey}");
            return true;
        }

        if (--entry.ReferenceCount > 0)
        {
            return false;
        }

        // Removed before the loader unloads, so the key is free even if Unload throws.
        assetEntries.Remove(uniqueKey);
        entry.Release();
        return true;
    }

    public void ReleaseAllAssets()
    {
        // Works on a copy with the dictionary already empty, since Unload is loader code that
        // could call back into this manager.
        var entries = assetEntries.Values.ToArray();
        assetEntries.Clear();
        var failures = new Failures();
        foreach (var entry in entries)
        {
            failures.Catch(entry.Release);
        }

        failures.Throw();
    }

    public void Update()
    {
        // Both are rebuilt before the walk, so that a load begun by a callback during it can still
        // raise them for this frame.
        BlockSimulation = false;
        LoadingAssetTagMask = 0;
        if (loadingAssetEntries.Count > 0)
        {
            UpdateLoadingEntries();
        }
    }

    private AssetEntry CreateEntry(Type handleType, IHcAssetLoadRequest loadRequest)
    {
        if (!loaderFactories.TryGetValue(handleType, out var factory))
        {
            throw new InvalidOperationException($"Unable to find Asset Loader Factory for handle type: {handleType}");
        }

        var loader = factory.Create();
        return new AssetEntry(loader, loader.CreateHandle(loadRequest));
    }

    private void BeginLoad(AssetEntry entry, IHcAssetLoadRequest loadRequest)
    {
        entry.BeginLoad(loadRequest);
        // A failed entry that loads again is already in the dictionary and the list; a second node
        // would update it twice a frame.
        if (assetEntries.TryAdd(loadRequest.UniqueKey, entry))
        {
            loadingAssetEntries.AddLast(entry);
        }

        // It holds back what would still run in this frame.
        BlockSimulation |= loadRequest.BlockSimulationUntilLoaded;
        LoadingAssetTagMask |= loadRequest.AssetUsageMask;
    }

    private void UpdateLoadingEntries()
    {
        var failures = new Failures();
        // The next node is taken before the visit, because a removed node loses its link. This
        // relies on ReleaseAsset leaving the list alone, as a callback may release the very entry
        // that comes next.
        for (var node = loadingAssetEntries.First; node is not null;)
        {
            // What a callback adds behind the last entry waits for the next frame.
            var (current, next) = (node, node.Next);
            failures.Catch(() => UpdateLoadingEntry(current, failures));
            node = next;
        }

        failures.Throw();
    }

    private void UpdateLoadingEntry(LinkedListNode<AssetEntry> node, Failures failures)
    {
        var entry = node.Value;
        // Read before the update to tell a new failure from an old one: false in the frame in
        // which the load fails, so it is reported, and true in later frames, so it is not.
        var hadFailed = entry.State == AssetEntryState.Failed;
        entry.Update();
        if (entry.State is AssetEntryState.Loaded or AssetEntryState.Released)
        {
            // Off the list before the callbacks run, or one that throws would be called again next
            // frame. A released entry has no callbacks left.
            loadingAssetEntries.Remove(node);
            entry.TellCompleted();
            return;
        }

        // Also for one that failed: whoever waits for it must not go on without it.
        BlockSimulation |= entry.BlockSimulation;
        if (entry.State == AssetEntryState.Loading)
        {
            LoadingAssetTagMask |= entry.TagMask;
        }
        else if (!hadFailed)
        {
            Report(entry, failures);
        }
    }

    private void Report(AssetEntry entry, Failures failures)
    {
        var (key, loader) = (entry.Handle.UniqueKey, entry.Loader);
        // AssetEntry turns each loader state except Loading and Loaded into Failed, so Unloaded
        // ends up here too. It brings no exception, and listeners get one made from the message.
        var isError = loader.LoadingState == HcAssetLoadingState.Error;
        var error = isError ? loader.LoadException : null;
        var message = isError
            ? $"Asset Loader of type {loader.GetType().Name} for asset with UniqueKey: {key}, threw an exception: {error}"
            : $"Asset with UniqueKey: {key} stopped loading because it's loader returned an unexpected AssetLoadingState: " +
                loader.LoadingState;
        EngineLog.Error(message);
        if (error is not null)
        {
            failures.Add(error);
        }

        LoadFailed?.Invoke(new HcAssetLoadFailure(key, error ?? new InvalidOperationException(message), entry.BlockSimulation));
    }
}
