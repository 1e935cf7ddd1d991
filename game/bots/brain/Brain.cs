using Zell.Engine.Content;
using Zell.Engine.Maths;

namespace Zell.Clankers.Bots;

/// <summary>
/// Decides what a bot does and keeps its tasks going, one of each <see cref="TaskType"/>. All of it happens once in each frame that saw
/// a new tick, and time is the match's own: so a match goes the same way at every frame rate.
/// </summary>
public abstract class Brain
{
    private readonly float[] lastStarts = new float[(int)Action.Teleport + 1];

    protected Brain(Agent agent)
    {
        Agent = agent;
        var profile = agent.profile!.brainProfile;
        Log = profile.enableLogging ? new BrainLog(profile.highlightColor, profile.outputLogs) : null;
    }

    public Agent Agent { get; }

    /// <summary>Why the bot does what it does; only if its profile asks for it.</summary>
    public BrainLog? Log { get; }

    /// <summary>One for each <see cref="TaskType"/>.</summary>
    protected TaskGroup[] TaskGroups { get; } = [new(), new()];

    /// <summary>When a task of that action was last started, in seconds of the match; 0 for never.</summary>
    public float GetLastExecution(Action action) => lastStarts[(int)action];

    public bool IsRunningTask(TaskType type) => TaskGroups[(int)type].task is { status: ActionStatus.Running };

    public bool IsRunningTask(Action action) => IsRunningTask(TaskUtils.GetTaskType(action)) && GetTask(TaskUtils.GetTaskType(action))!.action == action;

    /// <summary>What the bot is doing, or about to do.</summary>
    public Task? GetTask(TaskType type) => TaskGroups[(int)type].task;

    /// <summary>Goes on with the running tasks, and then decides.</summary>
    public void Update()
    {
        ContinueTask(TaskType.Navigation);
        ContinueTask(TaskType.Gadget);
        Decide();
    }

    /// <summary>Gives up everything.</summary>
    public virtual void Reset() => CompleteAllTasks(ActionStatus.Aborted);

    protected abstract void Decide();

    /// <summary>Begins the task of a group.</summary>
    protected void RunTask(TaskType type)
    {
        var group = TaskGroups[(int)type];
        var task = group.task!;
        group.executor = Agent.GetOrCreateExecutor(task.action);
        if (group.executor is null)
        {
            CompleteTask(type, ActionStatus.Failed);
            return;
        }

        task.status = ActionStatus.Running;
        group.timeLeft = task.actionData.timeOut;
        lastStarts[(int)task.action] = Agent.Now;
        group.executor.status = ActionStatus.Running;
        group.executor.StartAction(Agent, task.actionData);
    }

    protected void CompleteTask(TaskType type, ActionStatus status)
    {
        var group = TaskGroups[(int)type];
        if (group.task is not { } task)
        {
            return;
        }

        task.status = status;
        group.task = null;
        if (group.executor is { } executor)
        {
            group.executor = null;
            executor.status = ActionStatus.Pending;
            executor.OnActionComplete(Agent);
        }
    }

    protected void CompleteAllTasks(ActionStatus status)
    {
        CompleteTask(TaskType.Navigation, status);
        CompleteTask(TaskType.Gadget, status);
    }

    private void ContinueTask(TaskType type)
    {
        var group = TaskGroups[(int)type];
        if (group is not { task: { status: ActionStatus.Running } task, executor: { } executor })
        {
            return;
        }

        executor.UpdateStatus(Agent, task.actionData);
        if (executor.status != ActionStatus.Running)
        {
            CompleteTask(type, executor.status);
        }
        else if (task.actionData.timeOut > 0 && (group.timeLeft -= Agent.DeltaTime) <= 0)
        {
            CompleteTask(type, ActionStatus.Aborted);
        }
    }

    /// <summary>The place for one task at a time.</summary>
    protected sealed class TaskGroup
    {
        public Task? task;
        public ActionExecutor? executor;
        public float timeLeft;

        /// <summary>The seconds since the group was last decided on.</summary>
        public float lastUpdateDeltaTime;
    }
}

/// <summary>Says which brain a bot has.</summary>
public abstract class BrainProfile : DataAsset
{
    /// <summary>Whether the brain remembers why it decided as it did.</summary>
    public bool enableLogging;

    /// <summary>Whether each decision is written to the game's log.</summary>
    public bool outputLogs;

    /// <summary>What stands out there, where logs are shown in colour.</summary>
    public Color highlightColor;

    public abstract Brain CreateBrain(Agent agent);
}
