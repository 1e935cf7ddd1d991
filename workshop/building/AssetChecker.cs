using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>Loads assets as the game will, so that a mistake shows when the content is built, not when it is played.</summary>
internal sealed class AssetChecker(ContentSystem content)
{
    public void Check(SourceFile file)
    {
        var load = content.Load<object>(file.Key);
        try
        {
            var asset = load.Now();
            BotCheck.Check(file.Json, asset);
            UpgradeCheck.Check(file.Json, asset);
        }
        finally
        {
            load.Release();
        }
    }
}
