using Zell.Clankers.Matches;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Lets a developer choose what this program is in the next match.</summary>
public sealed class ClientModeView : Behaviour
{
    public Toggle singlePlayerModeToggle = null!;
    public Toggle clientModeToggle = null!;
    public Toggle serverModeToggle = null!;
    public Toggle clientAndServerModeToggle = null!;
    public Toggle multiplayClientModeToggle = null!;

    public event Action<MultiplayerContext.ConnectionMode>? OnSelectionChanged;

    /// <summary>Tells the present choice again.</summary>
    public void EmitCurrentSelection()
    {
        foreach (var (toggle, mode) in Modes)
        {
            Tell(toggle.IsOn, mode);
        }
    }

    protected override void OnAwake()
    {
        foreach (var (toggle, mode) in Modes)
        {
            toggle.Changed += isOn => Tell(isOn, mode);
        }
    }

    private IEnumerable<(Toggle Toggle, MultiplayerContext.ConnectionMode Mode)> Modes =>
    [
        (singlePlayerModeToggle, MultiplayerContext.ConnectionMode.SinglePlayer),
        (clientModeToggle, MultiplayerContext.ConnectionMode.Client),
        (serverModeToggle, MultiplayerContext.ConnectionMode.Server),
        (clientAndServerModeToggle, MultiplayerContext.ConnectionMode.ClientAndServer),
        (multiplayClientModeToggle, MultiplayerContext.ConnectionMode.MultiplayClient),
    ];

    private void Tell(bool isOn, MultiplayerContext.ConnectionMode mode)
    {
        if (isOn)
        {
            OnSelectionChanged?.Invoke(mode);
        }
    }
}
