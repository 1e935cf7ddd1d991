using Zell.Engine.Content;

namespace Zell.Clankers.Simulation;

/// <summary>The base of what makes one vehicle differ from another: how it drives, what it bears, what it carries.</summary>
public abstract class DataAssetVariant : DataAsset;
