using Zell.Engine.Entities;
using Zell.Engine.Maths;

namespace Zell.Clankers.Simulation;

/// <summary>
/// The gadget of a vehicle. It is idle until the trigger is pulled, then active until its time or its shots are used up, and then
/// cools down.
/// </summary>
public struct GadgetComponent : IComponent
{
    /// <summary>
    /// So many seconds count as none. Times reach a client a little short, and it must fire in the same tick as the server.
    /// </summary>
    public const float TimeTolerance = 0.001f;

    public GadgetData GadgetData;

    /// <summary>The best target of this tick, or none.</summary>
    public Entity Target;

    public Entity Source;

    /// <summary>The seconds left until the gadget can be used again.</summary>
    public float CooldownTime;

    /// <summary>The seconds left of this activation, if it has a limit.</summary>
    public float DurationTime;

    /// <summary>The shots fired in this activation.</summary>
    public int NumShoots;

    /// <summary>The seconds left until the next shot.</summary>
    public float LastShootCooldown;

    public float RefillShootTime;

    public readonly bool IsInCooldown => CooldownTime > TimeTolerance;

    /// <summary>From 1, just used, down to 0, ready.</summary>
    public readonly float CooldownPercent => Scalar.Saturate(CooldownTime / GadgetData.Cooldown);

    public readonly bool IsTimeBasedActive => GadgetData.IsShootingTimeBased && DurationTime > TimeTolerance;

    public readonly bool IsShootCountBasedActive => GadgetData.IsShootingCountBased && NumShoots > 0;

    public readonly bool IsActive => GadgetData.IsShootingTimeBased ? IsTimeBasedActive : IsShootCountBasedActive;

    /// <summary>How much of the activation's time is left, from 1 to 0.</summary>
    public readonly float DurationPercent => GadgetData.IsShootingTimeBased ? Scalar.Saturate(DurationTime / GadgetData.Duration) : 0;

    public readonly bool HasTarget => !Target.IsNull;
}

/// <summary>The trigger of a gadget.</summary>
public struct GadgetInput : IComponent
{
    public bool IsActivated;
}

/// <summary>Marks a gadget that pulls its own trigger whenever it has a target.</summary>
public struct GadgetAutoInput : IComponent;

/// <summary>Gives a vehicle its gadget.</summary>
public sealed class GadgetAuthoring : Authoring
{
    public GadgetConfiguration gadgetConfiguration = null!;

    /// <summary>Whether the gadget pulls its own trigger whenever it has a target.</summary>
    public bool autoShootOnTargetSelected;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context)
    {
        if (gadgetConfiguration is null)
        {
            context.Fail("A gadget needs a gadgetConfiguration.");
            return;
        }

        var data = gadgetConfiguration.ToGadgetData();
        if (autoShootOnTargetSelected)
        {
            entities.Add<GadgetAutoInput>(entity);
        }

        entities.Add<GadgetInput>(entity);
        entities.Add(entity, new GadgetComponent { GadgetData = data });
    }
}
