/*
 * Carries out the actions that need no driving: firing the gadget, waiting and placing the
 * vehicle. The status is already Running when StartAction is called, and UpdateStatus moves it on
 * from there. Agent copies the executor for each bot, which is why Wait can keep its end time in a
 * field.
 */
using System.Numerics;
using Zell.Engine.Physics;

namespace Zell.Clankers.Bots;

/// <summary>Uses the gadget against a target.</summary>
public sealed class Attack : ActionExecutor
{
    public override Action action => Action.Attack;

    public override void StartAction(Agent agent, in ActionData data) => agent.shooter!.ShootTarget(data.target);

    /// <summary>
    /// A gauge below 1 counts as a shot. Otherwise the shooter's status is passed on: Failed for a
    /// null target, Running during the reaction delay, Succeeded once the trigger is pulled.
    /// </summary>
    public override void UpdateStatus(Agent agent, in ActionData data) =>
        status = agent.shooter!.HasShot() ? ActionStatus.Succeeded : agent.shooter.Status;

    /// <summary>Lets go of the trigger.</summary>
    public override void OnActionComplete(Agent agent) => agent.shooter!.Stop();
}

/// <summary>Does nothing for a while.</summary>
public sealed class Wait : ActionExecutor
{
    /// <summary>
    /// In match seconds, like agent.Now.
    /// </summary>
    private float end;

    public override Action action => Action.Wait;

    /// <summary>
    /// Started at 12 with a time of 3, it succeeds on the first tick at or after 15. A time of 0
    /// ends at the first update.
    /// </summary>
    public override void StartAction(Agent agent, in ActionData data) => end = agent.Now + data.time;

    public override void UpdateStatus(Agent agent, in ActionData data) => status = agent.Now >= end ? ActionStatus.Succeeded : status;
}

/// <summary>Puts the vehicle somewhere else, for tests.</summary>
public sealed class Teleport : ActionExecutor
{
    private const float PlacementDistance = 100;

    public override Action action => Action.Teleport;

    public override void StartAction(Agent agent, in ActionData data)
    {
        if (!agent.navigator!.TrySamplePositionOnNavmesh(data.position, PlacementDistance, out var place))
        {
            // Overrides Running, and UpdateStatus leaves it so; the vehicle stays where it was.
            status = ActionStatus.Failed;
            return;
        }

        // One unit above the sampled point. Only place and rotation are written, not the velocity.
        agent.Entities.Write<Translation>(agent.TargetEntity).Value = place + Vector3.UnitY;
        agent.Entities.Write<Rotation>(agent.TargetEntity).Value = data.rotation;
    }

    /// <summary>It is there in the next tick.</summary>
    public override void UpdateStatus(Agent agent, in ActionData data) =>
        status = status == ActionStatus.Running ? ActionStatus.Succeeded : status;
}
