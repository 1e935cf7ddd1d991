using System.Text;
using System.Text.Json;

namespace Zell.Engine.Content;

/// <summary>A list of content, kept as <c>catalog.json</c> in the folder that holds the files; both may lie on a web server.</summary>
public sealed class ContentCatalog : IContentLocator
{
    public const string FileName = "catalog.json";

    private static readonly JsonSerializerOptions Layout = new() { PropertyNamingPolicy = JsonNamingPolicy.CamelCase };

    private readonly Dictionary<string, List<ContentLocation>> places = [];
    private readonly ContentReaders readers;
    private readonly IContentFolder folder;

    internal ContentCatalog(string name, IContentFolder folder, ContentReaders readers, IEnumerable<CatalogEntry> entries)
    {
        (Name, this.folder, this.readers) = (name, folder, readers);
        foreach (var entry in entries)
        {
            if (Path.IsPathRooted(entry.File) || entry.File.Split('/', '\\').Contains(".."))
            {
                throw new ContentException($"{name}: '{entry.Key}' lies outside the catalog's folder: {entry.File}");
            }

            var location = new ContentLocation(this, entry);
            foreach (var key in entry.Labels.Append(entry.Key).Append(entry.Guid).Distinct().Where(key => key.Length > 0))
            {
                if (!places.TryGetValue(key, out var known))
                {
                    places.Add(key, known = []);
                }

                known.Add(location);
            }
        }
    }

    /// <summary>The path or address of the catalog's file.</summary>
    public string Name { get; }

    /// <summary>Writes a catalog, an entry a line, so that it reads well in a comparison.</summary>
    /// <param name="path">Where to.</param>
    /// <param name="entries">All content.</param>
    /// <param name="classes">Where the classes are that the content names, as <see cref="ContentTypes.Places"/> tells.</param>
    public static void Write(string path, IEnumerable<CatalogEntry> entries, IEnumerable<KeyValuePair<string, string>>? classes = null)
    {
        var known = (classes ?? []).Select(place => $"{JsonSerializer.Serialize(place.Key)}: {JsonSerializer.Serialize(place.Value)}");
        var content = entries.Select(entry => JsonSerializer.Serialize(entry, Layout));
        var text = $"{{ \"classes\": {{\n{string.Join(",\n", known)}\n}}, \"content\": [\n{string.Join(",\n", content)}\n] }}\n";
        File.WriteAllText(path, text, new UTF8Encoding(false));
    }

    public IReadOnlyList<ContentLocation> Locate(string key, Type type) =>
        places.TryGetValue(key, out var known) ? known.FindAll(location => type == typeof(object) || readers.MayBe(location.Entry.Type, type)) : [];

    internal static List<CatalogEntry> Read(JsonValue json)
    {
        ContentTypes.Learn(json["classes"].Members.Select(place => KeyValuePair.Create(place.Key, place.Value.AsText())));
        return [.. json["content"].Items.Select(new ObjectReader().Read<CatalogEntry>)];
    }

    internal string PathOf(CatalogEntry entry) => folder.PathOf(entry.File);

    /// <summary>Brings the file of the entry here, and those that it depends on.</summary>
    internal IEnumerable<Task> Fetch(CatalogEntry entry) =>
        entry.Dependencies.SelectMany(key => places.GetValueOrDefault(key) ?? []).Select(place => place.Entry).Append(entry)
            .Select(needed => folder.Fetch(needed.File));
}
