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
    public static void Write(string path, IEnumerable<CatalogEntry> entries)
    {
        var lines = entries.Select(entry => JsonSerializer.Serialize(entry, Layout));
        File.WriteAllText(path, $"[\n{string.Join(",\n", lines)}\n]\n", new UTF8Encoding(false));
    }

    public IReadOnlyList<ContentLocation> Locate(string key, Type type) =>
        places.TryGetValue(key, out var known) ? known.FindAll(location => readers.MayBe(location.Entry.Type, type)) : [];

    internal static List<CatalogEntry> Read(JsonValue json) =>
        json.IsArray ? [.. json.Items.Select(new ObjectReader().Read<CatalogEntry>)] : throw json.Error("A list of content is expected.");

    internal string PathOf(CatalogEntry entry) => folder.PathOf(entry.File);

    /// <summary>Brings the file of the entry here, and those that it depends on.</summary>
    internal IEnumerable<Task> Fetch(CatalogEntry entry) =>
        entry.Dependencies.SelectMany(key => places.GetValueOrDefault(key) ?? []).Select(place => place.Entry).Append(entry)
            .Select(needed => folder.Fetch(needed.File));
}
