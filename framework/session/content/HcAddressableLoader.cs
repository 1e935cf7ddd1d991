using Zell.Engine;
using Zell.Engine.Content;

namespace Zell.Halcyon.Session;

/// <summary>Loads one piece of content for the asset manager.</summary>
public class HcAddressableLoader<T> : IHcAssetLoader where T : class
{
    private LoadOperation<T> operation = LoadOperation<T>.None;

    public HcAssetLoadingState LoadingState { get; private set; }

    public Exception? LoadException { get; private set; }

    internal T? Asset { get; private set; }

    public IHcAssetHandle CreateHandle(IHcAssetLoadRequest request) => new HcAddressableAssetHandle<T>(request.UniqueKey, this);

    public void BeginLoad(IHcAssetLoadRequest request) => operation = request is HcAddressableLoadRequest addressable
        ? LoadAddressable(addressable.Address)
        : throw new ArgumentException("AddressableLoader only supports load requests of type: AddressableLoadRequest");

    public void Update()
    {
        LoadException = operation.Error;
        if (operation.Status != LoadStatus.Succeeded)
        {
            LoadingState = operation.IsDone ? HcAssetLoadingState.Error : HcAssetLoadingState.Loading;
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
}
