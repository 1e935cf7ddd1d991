namespace Zell.Engine.Content;

/// <summary>The ways to say which content is meant: a key or GUID, a reference, or a location found before.</summary>
public readonly struct ContentAddress
{
    private ContentAddress(string key, ContentLocation? location) => (Key, Location) = (key, location);

    public string Key { get; }

    public ContentLocation? Location { get; }

    public static implicit operator ContentAddress(string key) => new(key, null);

    public static implicit operator ContentAddress(ContentReference reference) => new(reference.RuntimeKey, null);

    public static implicit operator ContentAddress(ContentLocation location) => new(location.PrimaryKey, location);

    public override string ToString() => Key;
}
