/*
 * Records a vehicle for one tick: collision, gadget, stun, motion, controls, mechanics, health and
 * respawn. Fractions count in thousandths, rotation and translation in ten-thousandths, and timers
 * in steps of 1/3000 second. Attributes tie some fields to others by name, and their factors match
 * the ratio of the two scales, so whoever changes the scale of a field must also adapt the factors
 * of the attributes that name it.
 */
using Zell.Halcyon.Net;

namespace Zell.Clankers.Codecs;

/// <summary>The replicated state of a vehicle at a tick. What is not sent, a client sets itself in every tick.</summary>
public struct VehicleSnapshotData : IHcNetEntitySnapshotData
{
    public uint tick;

    /// <summary>
    /// Rounded to the nearest step, unlike the Fixed fields, which cut off: 0.5 seconds are 1500
    /// steps.
    /// </summary>
    public FixedTime VehicleCollisionStatusStunTimerValue;

    /// <summary>
    /// Both velocities count in thousandths, so a step here is as large as a step there.
    /// </summary>
    [FollowsFrom(nameof(PhysicsVelocityLinearValue), coarser: 1)]
    public FixedVector3<Thousandths> VehicleCollisionStatusVelocityBeforeContactValue;

    /// <summary>
    /// Ten steps of the rotation make one step here: 0.70711 is 7071 steps there and 707 here.
    /// </summary>
    [FollowsFrom(nameof(RotationValueValue), coarser: 10)]
    public FixedQuaternion<Thousandths> VehicleCollisionStatusRotationBeforeContactValue;

    public FixedTime GadgetComponentCooldownTimeValue;
    public FixedTime GadgetComponentDurationTimeValue;
    public int GadgetComponentNumShootsValue;
    public FixedTime GadgetComponentLastShootCooldownValue;
    public FixedTime GadgetComponentRefillShootTimeValue;
    public int StunnableComponentCurrentStunnedStateIdValue;
    public FixedTime StunnableComponentStunnedTimerValue;

    /// <summary>
    /// Unsent, but still a field of the record: SnapshotLayout.Describe looks at fields and not at
    /// their attributes, so it lists this one like the others.
    /// </summary>
    [Unsent]
    public Fixed<Thousandths> StunnableComponentCurrentDamageDataDamageValueValue;

    public int HcOwnedByPlayerplayerIdValue;

    public FixedVector3<Thousandths> PhysicsMassTransformposValue;

    public FixedVector3<Thousandths> PhysicsVelocityLinearValue;
    public FixedVector3<Thousandths> PhysicsVelocityAngularValue;

    [Unsent]
    public Fixed<Thousandths> PhysicsDampingLinearValue;

    [Unsent]
    public Fixed<Thousandths> PhysicsDampingAngularValue;

    public Fixed<Thousandths> PhysicsGravityFactorValueValue;
    public Fixed<Thousandths> VehicleControlSteeringValue;
    public Fixed<Thousandths> VehicleControlThrottleValue;
    public int VehicleControlBrakeValue;
    public int VehicleControlActionsValue;
    public int VehicleControlGadgetValue;
    public int VehicleMechanicsStatusActionStateValue;
    public FixedTime VehicleMechanicsStatusActionTimeValue;
    public FixedVector3<Thousandths> VehicleMechanicsStatusActionSpinAxisValue;
    public FixedVector3<Thousandths> VehicleMechanicsStatusActionSpinTargetValue;
    public FixedTime VehicleMechanicsStatusDontListenActionsTimerValue;
    public FixedTime VehicleMechanicsStatusAirTimerValue;
    public Fixed<Thousandths> VehicleMechanicsStatusThrottleDirectionValue;
    public FixedTime VehicleMechanicsStatusAutoBrakeTimerValue;
    public int VehicleMechanicsStatusPhysicsModifiersToAddValue;
    public int VehicleMechanicsStatusPhysicsModifiersValue;
    public int VehiclePhysicsFreezeValueValue;
    public int VehicleTypeIdentifierValueValue;
    public Fixed<Thousandths> HealthComponentDamageAccumulatedValue;
    /// <summary>
    /// Split into two ints: 5,000,000,000 is High 1 and Low 705,032,704. SplitLong reads Low as
    /// unsigned when it joins them, so a negative Low doesn't spoil the upper half.
    /// </summary>
    public SplitLong HealthComponentDamageSourcePlayerUniqueIdValue;
    public FixedTime RespawnTimerComponentRespawnTimerValue;
    public int GadgetInputIsActivatedValue;
    public int InvisibleComponentValueValue;
    public int TeamComponentValueValue;
    public int CollectorComponentcollectablesCountValue;

    [TurnedBy(nameof(PhysicsVelocityAngularValue))]
    public FixedQuaternion<TenThousandths> RotationValueValue;

    /// <summary>
    /// A step of the velocity is ten steps of the translation, hence the 10. The finer scale costs
    /// range: an int reaches about 214,748 units here, against 2,147,483 in thousandths.
    /// </summary>
    [MovedBy(nameof(PhysicsVelocityLinearValue), nameof(RotationValueValue), finer: 10, Center = nameof(PhysicsMassTransformposValue))]
    public FixedVector3<TenThousandths> TranslationValueValue;

    public uint Tick
    {
        // Being readonly, the getter can be called on an in parameter of this type without a
        // hidden copy of this large struct.
        readonly get => tick;
        set => tick = value;
    }
}

/// <summary>Asks a client to create a vehicle.</summary>
public struct VehicleNetSpawnRequest : IHcNetEntitySpawnRequest<VehicleSnapshotData>
{
    public int NetEntId { get; set; }

    public VehicleSnapshotData Snapshot { get; set; }
}
