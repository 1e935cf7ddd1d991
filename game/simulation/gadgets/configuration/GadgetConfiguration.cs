using Zell.Engine.Content;

namespace Zell.Clankers.Simulation;

/// <summary>What a vehicle fights with.</summary>
public sealed class GadgetConfiguration : DataAssetVariant
{
    public GadgetActivation activation = new();
    public GadgetTargetDetection targetDetection = new();
    public GadgetEffect gadgetEffect = new();
    public GadgetProjectile gadgetProjectile = new();

    public GadgetData ToGadgetData()
    {
        if (gadgetEffect is not { stunnedState: { } stunnedState, damage: { } damage })
        {
            throw new ContentException($"The gadget '{Name}' needs a stunnedState and a damage.");
        }

        var isShootCountBased = activation.HasOption(GadgetActivation.ShootCountBased);
        return new GadgetData
        {
            Cooldown = activation.cooldown,
            Duration = GetDuration(),
            NumShoots = isShootCountBased ? activation.numShoots : GadgetData.NoLimit,
            TimeBetweenShoot = isShootCountBased ? activation.timeBetweenShoot : 0,
            TimeToReloadShoot = isShootCountBased ? activation.timeToReloadShoot : 0,
            AutoShoot = activation.HasOption(GadgetActivation.AutoShooting),
            ShootCountOnSuccessfulHit = activation.HasOption(GadgetActivation.ShootCountOnSuccessfulHit),
            AngleToTargetPriority = targetDetection.angleToTargetPriority,
            TargetHeightPriority = targetDetection.targetHeightPriority,
            MaxAimingOffsetRotation = targetDetection.maxAimingOffsetRotation,
            DetectionAreas = [.. targetDetection.detectionAreas.Select(area => area.ToDetectionArea())],
            StunnedDataId = stunnedState.GetId(),
            DamageData = damage.ToDamageData(),
            ImpulseData = gadgetEffect.impulse?.ToImpulseData() ?? default,
            ProjectileData = gadgetProjectile.ToProjectileData(),
        };
    }

    private float GetDuration() =>
        activation.HasOption(GadgetActivation.ControlOfDurationBasedOnShootCount) ? activation.timeBetweenShoot * activation.numShoots
        : activation.HasOption(GadgetActivation.ControlOfDuration) ? activation.duration
        : GadgetData.NoLimit;
}

/// <summary>What a gadget does to those it hits.</summary>
[Authored]
public sealed class GadgetEffect
{
    public StunnedStateConfiguration? stunnedState;
    public DamageConfiguration? damage;

    /// <summary>May be missing: then nobody is thrown back.</summary>
    public ImpulseConfiguration? impulse;
}
