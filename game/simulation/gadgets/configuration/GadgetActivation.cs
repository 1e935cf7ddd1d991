using Zell.Engine.Content;

namespace Zell.Clankers.Simulation;

/// <summary>How a gadget is triggered, how long it acts and when it is ready again. Times are in seconds.</summary>
[Authored]
public sealed class GadgetActivation
{
    // The options that the types are made of.
    public const int AutoShooting = 1;
    public const int ControlOfDuration = 2;
    public const int ControlOfDurationBasedOnShootCount = 4;
    public const int ShootCountBased = 8;
    public const int ShootCountOnSuccessfulHit = 16;

    public float cooldown = 3;
    public ActivationType activationType;

    /// <summary>How long it acts, for types with a time limit.</summary>
    public float duration;

    public int numShoots = 1;
    public float timeBetweenShoot;
    public float timeToReloadShoot;

    public enum ActivationType
    {
        /// <summary>One press lets it act in every tick for some time.</summary>
        TimeBased = AutoShooting | ControlOfDuration,

        /// <summary>Each shot wants the trigger. It is ready again when all shots are used up.</summary>
        ManualShoot = ShootCountBased,

        /// <summary>As <see cref="ManualShoot"/>, but the shots left over are lost after some time.</summary>
        ManualShootWithTimeLimit = ShootCountBased | ControlOfDuration,

        /// <summary>One press fires all shots.</summary>
        AutoShoot = ShootCountBased | AutoShooting | ControlOfDurationBasedOnShootCount,

        /// <summary>After one press it shoots by itself whenever it has a target, until all shots or the time are used up.</summary>
        AutoShootWithTimeLimit = ShootCountBased | AutoShooting | ControlOfDuration | ShootCountOnSuccessfulHit,
    }

    public bool HasAutoShooting => HasOption(AutoShooting);

    public bool HasControlOfDuration => HasOption(ControlOfDuration);

    public bool HasControlOfDurationBasedOnShootCount => HasOption(ControlOfDurationBasedOnShootCount);

    public bool IsShootCountBased => HasOption(ShootCountBased);

    public bool HasShootCountOnSuccessfulHit => HasOption(ShootCountOnSuccessfulHit);

    public bool HasOption(int option) => ((int)activationType & option) != 0;
}
