using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>Loads assets as the game will, so that a mistake shows when the content is built, not when it is played.</summary>
/// <param name="folder">Where the built files are: complaints should name the sources instead.</param>
internal sealed class AssetChecker(ContentSystem content, IEnumerable<CatalogEntry> entries, string folder)
{
    private readonly HashSet<string> keys = [.. entries.Select(entry => entry.Key), .. entries.Select(entry => entry.Guid)];
    private readonly HashSet<string> folders = [.. entries.Select(entry => entry.Key.Split('/')[0])];

    public void Check(SourceFile file)
    {
        if (!file.IsJson)
        {
            return;
        }

        CheckReferences(file.Json);
        if (ContentTypes.Find(typeof(DataAsset), file.TypeName) is null && file.Json.Find("type") is { } type)
        {
            throw type.Error($"There is no data asset '{file.TypeName}'.");
        }

        var load = content.Load<object>(file.Key);
        try
        {
            load.Now();
        }
        catch (ContentException mistake) when (mistake.File?.StartsWith(folder, StringComparison.Ordinal) ?? false)
        {
            var source = file.Path[..^file.Name.Length] + Path.GetRelativePath(folder, mistake.File).Replace('\\', '/');
            throw new ContentException(source, mistake.Line, mistake.Column, mistake.Reason, mistake);
        }
        finally
        {
            load.Release();
        }
    }

    /// <summary>Some references are followed only in play: a text that looks like a key must be one.</summary>
    private void CheckReferences(JsonValue json)
    {
        if (json.IsText && json.AsText().Split('/') is [var top, _, ..] && folders.Contains(top) && !keys.Contains(json.AsText()))
        {
            throw json.Error($"There is no content '{json.AsText()}'.");
        }

        foreach (var item in json.Items.Concat(json.Members.Select(member => member.Value)))
        {
            CheckReferences(item);
        }
    }
}
