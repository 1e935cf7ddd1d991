namespace Zell.Engine.Content;

/// <summary>Reads <c>{"type": "MovementConfiguration", "guid": "...", fields}</c>. Other assets are referred to by key or GUID.</summary>
internal static class DataAssetReader
{
    public static DataAsset Read(Type type, ContentFile file)
    {
        var json = file.ReadJson();
        var asset = (DataAsset)Activator.CreateInstance(type)!;
        new ObjectReader(file.FindAsset).Fill(asset, json, "type", "guid");
        asset.FinishLoading(file.Location.Entry.Guid, file.Location.PrimaryKey.Split('/')[^1]);
        return asset;
    }
}
