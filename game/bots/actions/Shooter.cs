using Zell.Engine.Content;
using Zell.Engine.Entities;

namespace Zell.Clankers.Bots;

/// <summary>A bot's finger on the trigger. Aiming is the gadget's own business.</summary>
public sealed class Shooter(Agent agent)
{
    private float pressTime;

    public ActionStatus Status { get; private set; }

    /// <summary>Pulls the trigger after the time that it takes to react.</summary>
    public void ShootTarget(Entity target)
    {
        Status = target.IsNull ? ActionStatus.Failed : ActionStatus.Running;
        pressTime = agent.Now + agent.profile!.shootingProfile.shootingDelay;
    }

    public bool HasShot() => agent.traits.vehicleTrait.gauge < 1;

    public void Stop()
    {
        Status = ActionStatus.Pending;
        agent.playerInput.Gadget = false;
    }

    /// <summary>Once a tick, after the brain has decided.</summary>
    public void Update()
    {
        if (Status == ActionStatus.Running && agent.Now >= pressTime)
        {
            agent.playerInput.Gadget = true;
            Status = ActionStatus.Succeeded;
        }
    }
}

public sealed class ShootingProfile : DataAsset
{
    /// <summary>The seconds from seeing a target to pulling the trigger.</summary>
    public float shootingDelay;
}
