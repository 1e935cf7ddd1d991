using Zell.Engine.Content;

namespace Zell.Clankers.Ui;

/// <summary>What stands in the top row.</summary>
public sealed class HudTitle : DataAsset
{
    /// <summary>{0} is the name of the chosen vehicle.</summary>
    public string titleText = "";
}
