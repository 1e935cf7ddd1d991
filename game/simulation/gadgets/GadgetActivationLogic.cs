using Zell.Engine.Maths;

namespace Zell.Clankers.Simulation;

/// <summary>When a gadget fires, pauses and cools down.</summary>
public static class GadgetActivationLogic
{
    /// <summary>Lets time pass for a gadget and tells whether it acts in this tick.</summary>
    /// <param name="gadget">The gadget.</param>
    /// <param name="input">Whether the trigger is pulled.</param>
    /// <param name="deltaTime">The seconds of the tick.</param>
    public static bool UpdateActivation(ref GadgetComponent gadget, bool input, float deltaTime)
    {
        if (gadget.IsInCooldown)
        {
            gadget.CooldownTime -= deltaTime;
            return false;
        }

        if (gadget.IsActive)
        {
            return UpdateExecutionWhileActive(ref gadget, input, deltaTime);
        }

        if (input)
        {
            StartActivation(ref gadget);
        }

        return input;
    }

    /// <summary>To be told of every time that the gadget acts.</summary>
    /// <param name="gadget">The gadget.</param>
    /// <param name="success">Whether it had a target.</param>
    public static void OnGadgetExecution(ref GadgetComponent gadget, bool success)
    {
        var data = gadget.GadgetData;
        if (data.ShootCountOnSuccessfulHit && !success)
        {
            return;
        }

        gadget.NumShoots++;
        gadget.LastShootCooldown = data.TimeBetweenShoot;
        gadget.RefillShootTime = data.TimeToReloadShoot;
        if ((data.IsShootingTimeBased && gadget.DurationTime <= GadgetComponent.TimeTolerance) || IsOutOfShots(gadget))
        {
            StopActivation(ref gadget);
        }
    }

    private static void StartActivation(ref GadgetComponent gadget) => Reset(ref gadget, cooldown: 0, gadget.GadgetData.Duration);

    private static void StopActivation(ref GadgetComponent gadget) => Reset(ref gadget, gadget.GadgetData.Cooldown, duration: 0);

    private static void Reset(ref GadgetComponent gadget, float cooldown, float duration)
    {
        gadget.CooldownTime = cooldown;
        gadget.DurationTime = duration;
        gadget.NumShoots = 0;
        gadget.LastShootCooldown = 0;
    }

    private static bool UpdateExecutionWhileActive(ref GadgetComponent gadget, bool input, float deltaTime)
    {
        gadget.DurationTime = Scalar.Max(gadget.DurationTime - deltaTime, 0);
        gadget.LastShootCooldown = Scalar.Max(gadget.LastShootCooldown - deltaTime, 0);
        var canShoot = ShouldExecuteGadget(gadget, input);
        if (!gadget.IsActive)
        {
            // The last shot still leaves in the tick in which the time runs out.
            StopActivation(ref gadget);
        }

        return canShoot;
    }

    private static bool ShouldExecuteGadget(in GadgetComponent gadget, bool input) =>
        gadget.LastShootCooldown <= GadgetComponent.TimeTolerance && !IsOutOfShots(gadget) && (gadget.GadgetData.AutoShoot || input);

    private static bool IsOutOfShots(in GadgetComponent gadget) =>
        gadget.GadgetData.IsShootingCountBased && gadget.NumShoots >= gadget.GadgetData.NumShoots;
}
