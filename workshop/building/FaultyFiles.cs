using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>
/// Knows of which sources nothing could be made. Whoever needs one fails by the same mistake, and not by one of his own: so it is told
/// once, where it is.
/// </summary>
/// <param name="files">All sources.</param>
/// <param name="isMade">Whether there is content with that key or GUID.</param>
internal sealed class FaultyFiles(IReadOnlyCollection<SourceFile> files, Func<string, bool> isMade) : IContentLocator
{
    /// <summary>The mistake for which there is no such content; nothing if there is some, or if no file would make it.</summary>
    /// <param name="key">Levels and templates also make content whose keys begin with their own.</param>
    public ContentException? Find(string key) => isMade(key) ? null : files
        .FirstOrDefault(file => file.Mistakes.Count > 0 && (key == file.Key || key == file.Guid
            || (file.Kind is SourceKind.Level or SourceKind.Template && key.StartsWith(file.Key + '/', StringComparison.Ordinal))))
        ?.Mistakes[0];

    IReadOnlyList<ContentLocation> IContentLocator.Locate(string key, Type type) => Find(key) is { } mistake ? throw mistake : [];
}
