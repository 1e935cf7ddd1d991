using Zell.Engine.Content;

namespace Zell.Clankers.Simulation;

/// <summary>An asset that lists others in an order that matters.</summary>
public abstract class DataAssetList<T> : DataAsset where T : class
{
    public List<T> objectsList = [];

    public int Length => objectsList.Count;

    /// <summary>The entry at an index, or null beyond the ends.</summary>
    public T? this[int key] => (uint)key < (uint)objectsList.Count ? objectsList[key] : null;
}
