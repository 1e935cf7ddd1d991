using Zell.Engine.Content;

namespace Zell.Halcyon.Session;

/// <summary>Asks for content.</summary>
public sealed class HcAddressableLoadRequest(ContentAddress address, int assetUsageMask = 0, bool blockSimulationUntilLoaded = false)
    : IHcAssetLoadRequest
{
    public ContentAddress Address => address;

    public string UniqueKey => address.Key;

    public int AssetUsageMask => assetUsageMask;

    public bool BlockSimulationUntilLoaded => blockSimulationUntilLoaded;
}
