using Zell.Engine.Content;

namespace Zell.Clankers.Simulation;

/// <summary>An asset that components and snapshots name by a number, the same on every machine.</summary>
public abstract class DataAssetWithGUIDKey : DataAsset
{
    public int GetId() => GuidText.Hash(Guid);
}

/// <summary>A list that components name by a number; see <see cref="DataAssetWithGUIDKey"/>.</summary>
public abstract class DataAssetListWithGUIDKey<T> : DataAssetList<T> where T : class
{
    public int GetId() => GuidText.Hash(Guid);
}
