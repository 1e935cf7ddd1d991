using Zell.Engine.Scenes;

namespace Zell.Engine.Canvas;

/// <summary>Of the toggles below its object one is on: turning on another turns it off, and the player can't turn off the last.</summary>
public sealed class ToggleGroup : Behaviour
{
    private readonly List<Toggle> toggles = [];

    /// <summary>The one that is on.</summary>
    public Toggle? Current
    {
        get
        {
            Owner.GetAllInChildren(toggles, includeInactive: true);
            var current = toggles.Find(static toggle => toggle.IsOn);
            toggles.Clear();
            return current;
        }
    }

    internal void TurnOffOthers(Toggle chosen)
    {
        var others = Owner.GetAllInChildren<Toggle>(includeInactive: true);
        foreach (var other in others)
        {
            other.IsOn &= other == chosen;
        }
    }
}
