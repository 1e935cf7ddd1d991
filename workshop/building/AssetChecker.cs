using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>Loads assets as the game will, so that a mistake shows when the content is built, not when it is played.</summary>
/// <param name="folder">Where the built files are: complaints should name the sources instead.</param>
internal sealed class AssetChecker(ContentSystem content, string folder)
{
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
            var source = file.Path[..^file.Name.Length] + Path.GetRelativePath(folder, mistake.File!);
            throw new ContentException(source, mistake.Line, mistake.Column, mistake.Reason, mistake);
        }
        finally
        {
            load.Release();
        }
    }
}
