using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Tests.Content;

/// <summary>An engine whose content is what the test writes.</summary>
public abstract class ContentFixture : IDisposable
{
    private readonly string folder = Directory.CreateTempSubdirectory("content").FullName;
    private readonly List<CatalogEntry> entries = [];

    protected ContentFixture() => EngineLog.WrittenOnThisThread += Listen;

    protected Runtime Runtime { get; } = new();

    protected string Folder => folder;

    protected List<string> Errors { get; } = [];

    public virtual void Dispose()
    {
        EngineLog.WrittenOnThisThread -= Listen;
        Runtime.Dispose();
        Directory.Delete(folder, recursive: true);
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

    private void Listen(LogEntry entry)
    {
        if (entry.Level == LogLevel.Error)
        {
            Errors.Add(entry.Message.Replace(folder + Path.DirectorySeparatorChar, ""));
        }
    }
}
