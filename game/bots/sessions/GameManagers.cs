using Zell.Engine.Navigation;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Bots;

/// <summary>What the bots of a level need; a scene beside the level brings it.</summary>
public sealed class GameManagers : Behaviour
{
    public Coordinator Coordinator { get; set; } = null!;

    public TasksManager TasksManager { get; set; } = null!;

    /// <summary>Where one can drive there.</summary>
    public NavigationSurface navigation = null!;
}
