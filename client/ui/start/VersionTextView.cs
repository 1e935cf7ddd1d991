using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Tells which version of the game this is.</summary>
public sealed class VersionTextView : Behaviour
{
    public Label? versionText;

    protected override void OnStart()
    {
        if (versionText is not null)
        {
            versionText.Text = $"v{typeof(VersionTextView).Assembly.GetName().Version!.ToString(3)}";
        }
    }
}
