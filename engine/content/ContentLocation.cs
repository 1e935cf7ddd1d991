namespace Zell.Engine.Content;

/// <summary>A place where a locator found content.</summary>
public sealed class ContentLocation
{
    internal ContentLocation(ContentCatalog catalog, CatalogEntry entry) => (Catalog, Entry) = (catalog, entry);

    public string PrimaryKey => Entry.Key;

    /// <summary>The full path of the file.</summary>
    public string InternalId => Catalog.PathOf(Entry);

    public CatalogEntry Entry { get; }

    public ContentCatalog Catalog { get; }

    public override string ToString() => PrimaryKey;
}
