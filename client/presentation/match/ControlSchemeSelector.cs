using Zell.Clankers.Input;
using Zell.Debugging;

namespace Zell.Clankers.Presentation;

/// <summary>Lets developers drive in each of the game's ways, and tune the slider on the rail.</summary>
public sealed class ControlSchemeSelector : AutoRegisterBehaviour
{
    public CKMainControlSchemeManager controlSchemeManager = null!;
    public LongshotDebugAndTweak longshotMenu = null!;

    [CMDDropdown("Controls", groupPath: "Panels")]
    private CKMainControlSchemeManager.ControlSchemes Controls
    {
        get => controlSchemeManager.CurrentControlSchemeForConsole;
        set => controlSchemeManager.CurrentControlSchemeForConsole = value;
    }

    [CMDToggle("Longshot", groupPath: "Panels")]
    private bool IsLongshotShown
    {
        get => longshotMenu.Enabled;
        set => longshotMenu.Enabled = value;
    }
}
