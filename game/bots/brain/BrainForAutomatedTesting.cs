using Zell.Clankers.Simulation;

namespace Zell.Clankers.Bots;

/// <summary>Does what a script says: tasks of the two types side by side, each in the order of the list.</summary>
public sealed class BrainForAutomatedTesting : Brain
{
    private readonly BrainForAutomatedTestingProfile profile;

    public BrainForAutomatedTesting(Agent agent, BrainForAutomatedTestingProfile profile)
        : base(agent)
    {
        this.profile = profile;
        var manager = agent.Managers.TasksManager;
        manager.brain = this;
        if (profile.injectTasksOnStartup)
        {
            AddTasks(manager.tasks);
        }
    }

    /// <summary>What is done keeps its status until the script begins again.</summary>
    public List<Task> TasksList { get; private set; } = [];

    /// <summary>Puts copies of these tasks at the script's end.</summary>
    public void AddTasks(IEnumerable<Task> tasks) => TasksList.AddRange(tasks.Select(task => new Task(task.action, task.actionData)));

    /// <summary>Begins a new script.</summary>
    public void ReplaceTasks(IEnumerable<Task> tasks)
    {
        TasksList = [.. tasks];
        ResetTasks();
    }

    public void ResetTasks()
    {
        CompleteAllTasks(ActionStatus.Aborted);
        foreach (var task in TasksList)
        {
            task.status = ActionStatus.Pending;
        }
    }

    public bool HasPendingTasks() => TasksList.Exists(task => task.status == ActionStatus.Pending);

    public override void Reset()
    {
        base.Reset();
        TasksList = [];
    }

    protected override void Decide()
    {
        if (Agent.traitsSystem!.GameModeTrait.state != GamemodeState.Playing)
        {
            return;
        }

        Schedule(TaskType.Navigation);
        Schedule(TaskType.Gadget);
        if (profile.loopTasks && !HasPendingTasks() && !IsRunningTask(TaskType.Navigation) && !IsRunningTask(TaskType.Gadget))
        {
            ResetTasks();
        }
    }

    private void Schedule(TaskType type)
    {
        if (IsRunningTask(type))
        {
            return;
        }

        if (TasksList.Find(task => task.status == ActionStatus.Pending && TaskUtils.GetTaskType(task.action) == type) is { } next)
        {
            TaskGroups[(int)type].task = next;
            RunTask(type);
        }
    }
}

public sealed class BrainForAutomatedTestingProfile : BrainProfile
{
    /// <summary>Whether the script begins again once all tasks are done.</summary>
    public bool loopTasks;

    /// <summary>Whether the bot does what the <see cref="TasksManager"/> of its level says.</summary>
    public bool injectTasksOnStartup;

    public override Brain CreateBrain(Agent agent) => new BrainForAutomatedTesting(agent, this);
}
