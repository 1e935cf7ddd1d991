using Zell.Engine;
using Zell.Engine.Content;

namespace Zell.Clankers.Tests.Content;

/// <summary>An engine whose content is what the test writes.</summary>
public abstract class ContentFixture : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("content").FullName;
    private readonly List<CatalogEntry> entries = [];
    private readonly ErrorLog errors = new();

    protected Runtime Runtime { get; } = new();

    protected string Folder => folder;

    public virtual void Dispose()
    {
        Runtime.Dispose();
        Directory.Delete(folder, recursive: true);
        errors.Dispose();
        GC.SuppressFinalize(this);
    }

    protected void Write(string type, string key, string text, params string[] labels)
    {
        var file = $"{key.Replace('/', '_')}.json";
        File.WriteAllText(Path.Combine(folder, file), text);
        entries.Add(new CatalogEntry(key, $"guid of {key}", type, file, labels, []));
    }

    protected ContentSystem Open()
    {
        ContentCatalog.Write(Path.Combine(folder, ContentCatalog.FileName), entries);
        Runtime.Content.AddCatalog(folder);
        return Runtime.Content;
    }

    /// <summary>The errors so far, with files as they are named in the folder. A test fails on those that it doesn't take.</summary>
    protected IReadOnlyList<string> TakeErrors() => [.. errors.Take().Select(error => error.Replace(folder + Path.DirectorySeparatorChar, ""))];
}
