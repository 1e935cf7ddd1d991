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

        return new GadgetData
        {
            Name = Name,
            Cooldown = activation.cooldown,
            Duration = GetDuration(),
            NumShoots = activation.IsShootCountBased ? activation.numShoots : GadgetData.NoLimit,
            TimeBetweenShoot = activation.IsShootCountBased ? activation.timeBetweenShoot : 0,
            TimeToReloadShoot = activation.IsShootCountBased ? activation.timeToReloadShoot : 0,
            AutoShoot = activation.HasAutoShooting,
            ShootCountOnSuccessfulHit = activation.HasShootCountOnSuccessfulHit,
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
        activation.HasControlOfDurationBasedOnShootCount ? activation.timeBetweenShoot * activation.numShoots
        : activation.HasControlOfDuration ? activation.duration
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
