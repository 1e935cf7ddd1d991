using Zell.Engine.Diagnostics;

namespace Zell.Engine.Content;

/// <summary>What a reader gets: the file, and a way to the other content that it needs.</summary>
public sealed class ContentFile
{
    private readonly AssetStore store;
    private readonly List<ContentLocation> held;

    internal ContentFile(ContentLocation location, AssetStore store, List<ContentLocation> held) =>
        (Location, this.store, this.held) = (location, store, held);

    public ContentLocation Location { get; }

    public string Path => Location.InternalId;

    public byte[] ReadBytes()
    {
        try
        {
            return File.ReadAllBytes(Path);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            throw new ContentException($"'{Location}' can't be read from {Path}: {exception.Message}", exception);
        }
    }

    public string ReadText() => System.Text.Encoding.UTF8.GetString(ReadBytes());

    public JsonValue ReadJson() => JsonValue.Parse(ReadBytes(), Path);

    /// <summary>Whether there is any content with that key, GUID or label.</summary>
    public bool Knows(string key) => store.Knows(key);

    /// <summary>Loads other content, which stays as long as this one does.</summary>
    public T Load<T>(string key) => (T)Load(typeof(T), key);

    public object Load(Type type, string key)
    {
        var location = store.Locate(key, type);
        var asset = store.Acquire(location);
        held.Add(location);
        return asset;
    }

    /// <summary>For an <see cref="ObjectReader"/>: the content that a text of this file names.</summary>
    public object FindAsset(Type type, JsonValue name)
    {
        try
        {
            return Load(type, name.AsText());
        }
        catch (ContentException exception)
        {
            var error = name.Error(exception.Message, exception);
            var standIn = store.FindStandIn(type) ?? throw error;
            EngineLog.Error($"{error.Message} Something else stands in for it.");
            return standIn;
        }
    }
}
