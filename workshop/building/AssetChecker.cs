using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>Loads assets as the game will, so that a mistake shows when the content is built, not when it is played.</summary>
/// <param name="folder">Where the built files are: complaints should name the sources instead.</param>
/// <param name="assets">All that are checked.</param>
internal sealed class AssetChecker(ContentSystem content, string folder, IEnumerable<SourceFile> assets)
{
    private readonly HashSet<string> paths = [.. assets.Select(asset => asset.Path)];

    public void Check(SourceFile file)
    {
        if (file.Json.Find("type") is { } type && ContentTypes.Find(typeof(DataAsset), file.TypeName) is null)
        {
            throw type.Error($"There is no data asset '{file.TypeName}'.");
        }

        var load = content.Load<object>(file.Key);
        try
        {
            var asset = load.Now();
            BotCheck.Check(file.Json, asset);
            UpgradeCheck.Check(file.Json, asset);
        }
        catch (ContentException mistake) when (mistake.File is null)
        {
            throw file.Json.Error(mistake.Reason, mistake);
        }
        catch (ContentException mistake) when (mistake.File?.StartsWith(folder, StringComparison.Ordinal) is true)
        {
            var cause = CauseOf(mistake);
            var source = file.Path[..^file.Name.Length] + Path.GetRelativePath(folder, cause.File!);
            if (source == file.Path || !paths.Contains(source))
            {
                throw new ContentException(source, cause.Line, cause.Column, cause.Reason, cause);
            }

            // The other file is checked as well, and told of once.
        }
        finally
        {
            load.Release();
        }
    }

    /// <summary>The mistake in the file that has it, not in those that need the file.</summary>
    private static ContentException CauseOf(ContentException mistake) =>
        mistake.InnerException is ContentException { File: not null } cause ? CauseOf(cause) : mistake;
}
