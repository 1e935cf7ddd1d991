namespace Zell.Halcyon.Session;

public static class AddressableLoadRequestUtils
{
    /// <summary>Asks for content of a type; see <see cref="IHcAssetManager.LoadAsset"/>.</summary>
    public static HcAddressableAssetHandle<T> LoadAddressableAsset<T>(
        this IHcAssetManager assetManager,
        HcAddressableLoadRequest loadRequest,
        Action<HcAddressableAssetHandle<T>>? completedCallback = null)
        where T : class => assetManager.LoadAsset(loadRequest, completedCallback);
}
