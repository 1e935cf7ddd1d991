using Zell.Engine.Scenes;

namespace Zell.Clankers.Bots;

/// <summary>Holds the script of a level for bots that are told what to do.</summary>
public sealed class TasksManager : Behaviour
{
    public List<Task> tasks = [];

    /// <summary>The bot that came last: whoever tests gives it other tasks.</summary>
    public BrainForAutomatedTesting? brain { get; internal set; }
}
