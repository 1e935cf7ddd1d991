/*
 * Hands each driving task to the bot's navigator and decides when the vehicle has arrived.
 * StartAction gives the navigator a place, an entity or a path; the inherited UpdateStatus then
 * asks IsThere on each tick, and takes over a failure of the navigator only if that says no. When
 * the task ends, the base class stops the navigator.
 */
using Zell.Engine.Physics;

namespace Zell.Clankers.Bots;

/// <summary>Drives to a place.</summary>
public class Navigate : DrivingExecutor
{
    public override Action action => Action.Navigate;

    public override void StartAction(Agent agent, in ActionData data) => agent.navigator!.NavigateToDestination(data.position, data.tolerance);

    /// <summary>
    /// Tested against the task's own data with the tolerance given at the start, not against the
    /// navigator's status.
    /// </summary>
    protected override bool IsThere(Agent agent, in ActionData data) => agent.navigator!.IsAtDestination(data.position, data.tolerance);
}

/// <summary>Brings coins home.</summary>
public sealed class DropOff : Navigate
{
    /// <summary>
    /// Drives just as Navigate does; the separate value lets a profile give it its own definition,
    /// weight and factors.
    /// </summary>
    public override Action action => Action.DropOff;
}

/// <summary>Fetches a coin.</summary>
public sealed class Collect : DrivingExecutor
{
    public override Action action => Action.Collect;

    public override void StartAction(Agent agent, in ActionData data) => agent.navigator!.FollowEntity(data.target, data.tolerance);

    /// <summary>Some coins lie where no vehicle gets: the bot lets them be for a while.</summary>
    public override void UpdateStatus(Agent agent, in ActionData data)
    {
        // The base goes first, so a coin within tolerance counts as fetched even if the route ends
        // there. Only a task still Running at the end of its route has failed.
        base.UpdateStatus(agent, data);
        if (status == ActionStatus.Running && agent.navigator!.IsAtEnd)
        {
            status = ActionStatus.Failed;
            // The agent remembers one such target for 10 seconds; giving up another replaces it.
            agent.GiveUp(data.target);
        }
    }

    /// <summary>
    /// A coin that has no Translation any more counts as not reached, so its vanishing is not taken
    /// for success.
    /// </summary>
    protected override bool IsThere(Agent agent, in ActionData data) =>
        agent.Entities.TryRead<Translation>(data.target, out var coin) && agent.navigator!.IsAtDestination(coin.Value, data.tolerance);
}

/// <summary>Drives at another vehicle.</summary>
public sealed class Chase : DrivingExecutor
{
    public override Action action => Action.Chase;

    public override void StartAction(Agent agent, in ActionData data) => agent.navigator!.FollowEntity(data.target, data.tolerance);

    /// <summary>
    /// Passes the entity itself, where Collect looks up the position first.
    /// </summary>
    protected override bool IsThere(Agent agent, in ActionData data) => agent.navigator!.IsAtDestination(data.target, data.tolerance);
}

/// <summary>Drives along a way that somebody has drawn.</summary>
public sealed class FollowPath : DrivingExecutor
{
    public override Action action => Action.FollowPath;

    public override void StartAction(Agent agent, in ActionData data) => agent.navigator!.NavigateThroughPath(data.path!);

    /// <summary>
    /// The path's full length gives its last point, so only the end counts as arrival. The task
    /// must bring a path.
    /// </summary>
    protected override bool IsThere(Agent agent, in ActionData data) =>
        agent.navigator!.IsAtDestination(data.path!.PointAt(data.path.Length), data.tolerance);
}
