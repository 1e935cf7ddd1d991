namespace Zell.Halcyon.Session;

/// <summary>Makes loaders by calling a function.</summary>
public sealed class AssetLoaderFuncFactory(Func<IHcAssetLoader> createFunc) : IHcAssetLoaderFactory
{
    public IHcAssetLoader Create() => createFunc();
}
