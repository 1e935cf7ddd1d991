using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;

namespace Zell.Halcyon.Session;

/// <summary>Loads one piece of content for the asset manager.</summary>
public class HcAddressableLoader<T> : IHcAssetLoader where T : class
{
    private LoadOperation<T> operation = LoadOperation<T>.None;
    private ContentAddress address;

    public HcAssetLoadingState LoadingState { get; private set; }

    public Exception? LoadException { get; private set; }

    internal T? Asset { get; private set; }

    public IHcAssetHandle CreateHandle(IHcAssetLoadRequest request) => new HcAddressableAssetHandle<T>(request.UniqueKey, this);

    public void BeginLoad(IHcAssetLoadRequest request)
    {
        address = request is HcAddressableLoadRequest addressable
            ? addressable.Address
            : throw new ArgumentException("AddressableLoader only supports load requests of type: AddressableLoadRequest");
        operation = LoadAddressable(address);
    }

    public void Update()
    {
        LoadException = operation.Error;
        if (!operation.IsDone)
        {
            LoadingState = HcAssetLoadingState.Loading;
            return;
        }

        if (operation.Status == LoadStatus.Failed)
        {
            LoadingState = HcAssetLoadingState.Error;
            LogMessageForAssetRequest("Failed to load asset:");
            return;
        }

        try
        {
            Asset = operation.Result;
            OnLoaded(Asset!);
            LoadingState = HcAssetLoadingState.Loaded;
        }
        catch (Exception exception)
        {
            LoadException = exception;
            LoadingState = HcAssetLoadingState.Error;
        }
    }

    public virtual void Unload()
    {
        operation.Release();
        LoadingState = HcAssetLoadingState.Unloaded;
    }

    protected virtual LoadOperation<T> LoadAddressable(ContentAddress address) => Runtime.Current.Content.Load<T>(address);

    /// <summary>Puts to use what has arrived. If that fails, so does the load.</summary>
    protected virtual void OnLoaded(T asset)
    {
    }

    /// <summary>Tells which file is meant, if there is one.</summary>
    private void LogMessageForAssetRequest(string message)
    {
        var (frame, content) = (Runtime.Current.Time.FrameCount, Runtime.Current.Content);
        if (address.Location is { } known)
        {
            EngineLog.Info($"[{frame}] {message} {known.InternalId}");
        }
        else if (content.LocateAll(address.Key, typeof(T)) is [var found, ..])
        {
            EngineLog.Info($"[{frame}] {message} {address.Key} ({found.InternalId})");
        }
    }
}
