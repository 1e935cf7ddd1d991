namespace Zell.Clankers.Bots;

/// <summary>Drives to a place.</summary>
public class Navigate : DrivingExecutor
{
    public override Action action => Action.Navigate;

    public override void StartAction(Agent agent, in ActionData data) => agent.navigator!.NavigateToDestination(data.position, data.tolerance);

    protected override bool IsThere(Agent agent, in ActionData data) => agent.navigator!.IsAtDestination(data.position, data.tolerance);
}

/// <summary>Brings coins home.</summary>
public sealed class DropOff : Navigate
{
    public override Action action => Action.DropOff;
}

/// <summary>Fetches a coin.</summary>
public class Collect : DrivingExecutor
{
    public override Action action => Action.Collect;

    public override void StartAction(Agent agent, in ActionData data) => agent.navigator!.FollowEntity(data.target, data.tolerance);

    protected override bool IsThere(Agent agent, in ActionData data) => agent.navigator!.IsAtDestination(data.target, data.tolerance);
}

/// <summary>Drives at another vehicle.</summary>
public sealed class Chase : Collect
{
    public override Action action => Action.Chase;
}

/// <summary>Drives along a way that somebody has drawn.</summary>
public sealed class FollowPath : DrivingExecutor
{
    public override Action action => Action.FollowPath;

    public override void StartAction(Agent agent, in ActionData data) => agent.navigator!.NavigateThroughPath(data.path!);

    protected override bool IsThere(Agent agent, in ActionData data) =>
        agent.navigator!.IsAtDestination(data.path!.PointAt(data.path.Length), data.tolerance);
}
