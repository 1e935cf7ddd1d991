namespace Zell.Halcyon.Session;

/// <summary>What a requester holds of a piece of content.</summary>
public sealed class HcAddressableAssetHandle<T> : IHcAssetHandle where T : class
{
    private readonly HcAddressableLoader<T> loader;

    internal HcAddressableAssetHandle(string uniqueKey, HcAddressableLoader<T> loader) => (UniqueKey, this.loader) = (uniqueKey, loader);

    public string UniqueKey { get; }

    public HcAssetLoadingState LoadingState => loader.LoadingState;

    /// <summary>The content; nothing until it is loaded.</summary>
    public T? Asset => loader.Asset;
}
