using Zell.Engine.Scenes;

namespace Zell.Engine.Content;

/// <summary>Holds what is loaded, each piece once, for as long as somebody needs it.</summary>
internal sealed class AssetStore(ContentReaders readers, IReadOnlyList<IContentLocator> locators)
{
    private readonly Dictionary<ContentLocation, Loaded> loaded = [];
    private readonly List<ContentLocation> loading = [];

    public bool Knows(string key) => locators.Any(locator => locator.Locate(key, typeof(object)).Count > 0);

    public ContentLocation Locate(string key, Type type)
    {
        foreach (var locator in locators)
        {
            if (locator.Locate(key, type) is [var first, ..])
            {
                return first;
            }
        }

        foreach (var locator in locators)
        {
            if (locator.Locate(key, typeof(object)) is [var other, ..])
            {
                throw new ContentException($"'{key}' is a {other.Entry.Type}, not a {type.Name}.");
            }
        }

        throw new ContentException($"No content has the key '{key}'.");
    }

    /// <summary>What takes the place of such content if it can't be loaded; nothing if whoever needs it fails too.</summary>
    public object? FindStandIn(Type type) => readers.FindStandIn(type);

    /// <summary>Loads the content or, if it is there, counts one more user.</summary>
    public object Acquire(ContentLocation location)
    {
        if (loaded.TryGetValue(location, out var known))
        {
            known.Users++;
            return known.Asset;
        }

        if (loading.Contains(location))
        {
            var circle = loading.SkipWhile(other => other != location).Append(location);
            throw new ContentException($"Content needs itself: {string.Join(" -> ", circle)}.");
        }

        var needed = new List<ContentLocation>();
        loading.Add(location);
        try
        {
            var asset = readers.Read(new ContentFile(location, this, needed));
            loaded.Add(location, new Loaded(asset, needed));
            return asset;
        }
        catch
        {
            needed.ForEach(Release);
            throw;
        }
        finally
        {
            loading.Remove(location);
        }
    }

    public void Release(ContentLocation location)
    {
        if (!loaded.TryGetValue(location, out var known) || --known.Users > 0)
        {
            return;
        }

        loaded.Remove(location);
        (known.Asset as SceneObject)?.Destroy();
        (known.Asset as IDisposable)?.Dispose();
        known.Needed.ForEach(Release);
    }

    private sealed class Loaded(object asset, List<ContentLocation> needed)
    {
        public object Asset => asset;

        public List<ContentLocation> Needed => needed;

        public int Users { get; set; } = 1;
    }
}
