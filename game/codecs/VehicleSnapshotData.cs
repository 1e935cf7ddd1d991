using Zell.Halcyon.Net;

namespace Zell.Clankers.Codecs;

/// <summary>The replicated state of a vehicle at a tick.</summary>
public struct VehicleSnapshotData : IHcNetEntitySnapshotData
{
    public uint tick;

    public Fixed<Thousandths> VehicleCollisionStatusStunTimerValue;
    public FixedVector3<Thousandths> VehicleCollisionStatusVelocityBeforeContactValue;
    public FixedQuaternion<Thousandths> VehicleCollisionStatusRotationBeforeContactValue;
    public Fixed<Thousandths> GadgetComponentCooldownTimeValue;
    public Fixed<Thousandths> GadgetComponentDurationTimeValue;
    public int GadgetComponentNumShootsValue;
    public Fixed<Thousandths> GadgetComponentLastShootCooldownValue;
    public Fixed<Thousandths> GadgetComponentRefillShootTimeValue;
    public int StunnableComponentCurrentStunnedStateIdValue;
    public Fixed<Thousandths> StunnableComponentStunnedTimerValue;
    public Fixed<Thousandths> StunnableComponentCurrentDamageDataDamageValueValue;
    public int HcOwnedByPlayerplayerIdValue;
    public FixedVector3<Thousandths> PhysicsMassTransformposValue;
    public FixedVector3<TenThousandths> PhysicsVelocityLinearValue;
    public FixedVector3<TenThousandths> PhysicsVelocityAngularValue;
    public Fixed<Thousandths> PhysicsDampingLinearValue;
    public Fixed<Thousandths> PhysicsDampingAngularValue;
    public Fixed<Thousandths> PhysicsGravityFactorValueValue;
    public Fixed<TenThousandths> VehicleControlSteeringValue;
    public Fixed<TenThousandths> VehicleControlThrottleValue;
    public int VehicleControlBrakeValue;
    public int VehicleControlActionsValue;
    public int VehicleControlGadgetValue;
    public int VehicleMechanicsStatusActionStateValue;
    public Fixed<Thousandths> VehicleMechanicsStatusActionTimeValue;
    public FixedVector3<Thousandths> VehicleMechanicsStatusActionSpinAxisValue;
    public FixedVector3<Thousandths> VehicleMechanicsStatusActionSpinTargetValue;
    public Fixed<Thousandths> VehicleMechanicsStatusDontListenActionsTimerValue;
    public Fixed<Thousandths> VehicleMechanicsStatusAirTimerValue;
    public Fixed<Thousandths> VehicleMechanicsStatusThrottleDirectionValue;
    public Fixed<Thousandths> VehicleMechanicsStatusAutoBrakeTimerValue;
    public int VehicleMechanicsStatusPhysicsModifiersToAddValue;
    public int VehicleMechanicsStatusPhysicsModifiersValue;
    public int VehiclePhysicsFreezeValueValue;
    public int VehicleTypeIdentifierValueValue;
    public Fixed<Thousandths> HealthComponentDamageAccumulatedValue;
    public SplitLong HealthComponentDamageSourcePlayerUniqueIdValue;
    public Fixed<Thousandths> RespawnTimerComponentRespawnTimerValue;
    public int GadgetInputIsActivatedValue;
    public int InvisibleComponentValueValue;
    public int TeamComponentValueValue;
    public int CollectorComponentcollectablesCountValue;
    public FixedQuaternion<TenThousandths> RotationValueValue;
    public FixedVector3<TenThousandths> TranslationValueValue;

    /// <summary>The damage of a stun, the centre of mass and the two dampings: a client sets them itself in every tick.</summary>
    public static ReadOnlySpan<int> Unsent => [15, 17, 18, 19, 26, 27];

    /// <summary>Velocity and rotation before a contact: those of the tick's end, in coarser steps.</summary>
    public static ReadOnlySpan<int> Derived => [1, 2, 3, 4, 5, 6, 7];

    public static void Derive(Span<int> numbers)
    {
        const int velocity = 20;
        const int rotation = 58;
        const int coarser = 10;
        for (var axis = 0; axis < 3; axis++)
        {
            numbers[1 + axis] = numbers[velocity + axis] / coarser;
        }

        for (var part = 0; part < 4; part++)
        {
            numbers[4 + part] = numbers[rotation + part] / coarser;
        }
    }

    public uint Tick
    {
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
