using Zell.Engine.Content;

namespace Zell.Clankers.Bots;

/// <summary>Turns a task into work for the bot's navigator or shooter, and says how it goes. Each bot has its own.</summary>
public abstract class ActionExecutor : DataAsset
{
    public abstract Action action { get; }

    public ActionStatus status { get; internal set; }

    /// <summary>Begins; the status is Running by then.</summary>
    public abstract void StartAction(Agent agent, in ActionData data);

    /// <summary>Once a tick while the status is Running.</summary>
    public abstract void UpdateStatus(Agent agent, in ActionData data);

    /// <summary>The task has ended, for whatever reason.</summary>
    public virtual void OnActionComplete(Agent agent)
    {
    }
}

/// <summary>An action that consists of driving somewhere.</summary>
public abstract class DrivingExecutor : ActionExecutor
{
    public override void UpdateStatus(Agent agent, in ActionData data)
    {
        if (IsThere(agent, data))
        {
            status = ActionStatus.Succeeded;
        }
        else if (agent.navigator!.Status == ActionStatus.Failed)
        {
            status = ActionStatus.Failed;
        }
    }

    public override void OnActionComplete(Agent agent) => agent.navigator!.Stop();

    protected abstract bool IsThere(Agent agent, in ActionData data);
}

/// <summary>What a bot may do, and how much it likes it.</summary>
public sealed class ActionDefinition
{
    public ActionExecutor executor = null!;

    public int weight = 1;

    /// <summary>Seconds until a task is given up; 0 for never.</summary>
    public float timeOut;

    /// <summary>What the weight gains while the bot is at it, so that it doesn't waver.</summary>
    public float momentum;

    public List<DecisionFactor> decisionFactors = [];
}

public sealed class ActionsProfile : DataAsset
{
    public List<ActionDefinition> actionsList = [];
}
