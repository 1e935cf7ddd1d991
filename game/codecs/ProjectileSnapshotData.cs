/*
 * Carries a projectile together with the stun, damage and impulse of its hit, so that the record
 * alone describes the effect. ProjectileKind copies the fields, those of ProjectileStunData in a
 * method of their own. The record must stay unmanaged, as ClankersEntityKind demands of a
 * snapshot, so it can't hold a string or an array.
 */
using Zell.Halcyon.Net;

namespace Zell.Clankers.Codecs;

/// <summary>The replicated state of a projectile at a tick.</summary>
public struct ProjectileSnapshotData : IHcNetEntitySnapshotData
{
    public uint tick;

    public HcNetEntityReference ProjectileTargetComponentValueValue;
    public HcNetEntityReference ProjectileOwnerValueValue;
    public FixedTime ProjectileComponentLifeTimeValue;
    public int ProjectileStunDataStunnedStateIdValue;
    /// <summary>
    /// Cut off towards zero, not rounded: 12.3456 becomes 12345 steps and comes back as about
    /// 12.345.
    /// </summary>
    public Fixed<Thousandths> ProjectileStunDataDamageDataDamageValueValue;
    public FixedVector3<Thousandths> ProjectileStunDataImpulseDataForceValue;
    public FixedVector3<Thousandths> ProjectileStunDataImpulseDataAngularForceValue;
    public FixedVector2<Thousandths> ProjectileStunDataImpulseDataRangeValue;
    public int ProjectileStunDataImpulseDataIgnoreMassValue;
    public Fixed<Thousandths> ProjectileStunDataImpulseDataCancelInertiaPercentValue;
    public Fixed<Thousandths> ProjectileStunDataImpulseDataPositionalVsInertialDirectionValue;
    public int ProjectileTypeIdentifierValueValue;
    /// <summary>
    /// The record has no velocity, so rotation and translation have no TurnedBy or MovedBy to name
    /// one, as those of a coin do.
    /// </summary>
    public FixedQuaternion<Thousandths> RotationValueValue;
    public FixedVector3<Thousandths> TranslationValueValue;

    public uint Tick
    {
        readonly get => tick;
        set => tick = value;
    }
}

/// <summary>Asks a client to create a projectile.</summary>
public struct ProjectileNetSpawnRequest : IHcNetEntitySpawnRequest<ProjectileSnapshotData>
{
    public int NetEntId { get; set; }

    public ProjectileSnapshotData Snapshot { get; set; }
}
