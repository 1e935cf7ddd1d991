using Zell.Engine.Content;

namespace Zell.Clankers.Road;

/// <summary>Which content the game has besides what it was delivered with.</summary>
public sealed class CKAddressablesRuntimeSettings : DataAsset
{
    /// <summary>The version of the content: "[BranchName]" in the paths of catalogs.</summary>
    public string BranchName = "master";

    public bool AutoUpdateBranchName = true;

    /// <summary>The place of the game's own catalog, which is here already.</summary>
    public int ProjectLocalCatalogIndex;

    public List<CatalogSettings> catalogSettingsList = [];
}

public sealed class CatalogSettings
{
    /// <summary>Of the package of content.</summary>
    public string name = "";

    public CKBundleLocation location;

    /// <summary>A folder or a web address, for <see cref="CKBundleLocation.CustomLocation"/>.</summary>
    public string customLocation = "";
}

public enum CKBundleLocation
{
    Remote = 3,
    LocalFileSystem = 5,
    CustomLocation = 6,
}
