namespace Zell.Engine.Content;

/// <summary>Knows how each type of content is read. Data assets need no reader of their own.</summary>
internal sealed class ContentReaders
{
    private readonly Dictionary<string, (Type Type, Func<ContentFile, object> Read)> readers = [];
    private readonly Dictionary<Type, object> standIns = [];

    public void Register(Type type, Func<ContentFile, object> read) => readers[type.Name] = (type, read);

    public void RegisterStandIn(Type type, object asset) => standIns[type] = asset;

    public object? FindStandIn(Type type) => standIns.GetValueOrDefault(type);

    /// <summary>
    /// Whether content of that name could serve as the type. What nobody knows could be anything: loading it tells what is wrong.
    /// </summary>
    public bool MayBe(string name, Type type) => TypeOf(name)?.IsAssignableTo(type) ?? true;

    public object Read(ContentFile file)
    {
        var name = file.Location.Entry.Type;
        if (readers.TryGetValue(name, out var reader))
        {
            return reader.Read(file);
        }

        return TypeOf(name) is { } type
            ? DataAssetReader.Read(type, file)
            : throw new ContentException($"'{file.Location}' is a '{name}', and nothing here can read that.");
    }

    private Type? TypeOf(string name) =>
        readers.TryGetValue(name, out var reader) ? reader.Type : ContentTypes.Find(typeof(DataAsset), name);
}
