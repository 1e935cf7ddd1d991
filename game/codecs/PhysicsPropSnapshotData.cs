using Zell.Halcyon.Net;

namespace Zell.Clankers.Codecs;

/// <summary>The replicated state of a loose thing at a tick.</summary>
public struct PhysicsPropSnapshotData : IHcNetEntitySnapshotData
{
    public uint tick;

    public FixedVector3<Thousandths> PhysicsVelocityLinearValue;
    public FixedVector3<Thousandths> PhysicsVelocityAngularValue;

    [TurnedBy(nameof(PhysicsVelocityAngularValue))]
    public FixedQuaternion<Thousandths> RotationValueValue;

    [MovedBy(nameof(PhysicsVelocityLinearValue), nameof(RotationValueValue), finer: 1)]
    public FixedVector3<Thousandths> TranslationValueValue;

    public uint Tick
    {
        readonly get => tick;
        set => tick = value;
    }
}

/// <summary>Asks a client to create a loose thing.</summary>
public struct PhysicsPropNetSpawnRequest : IHcNetEntitySpawnRequest<PhysicsPropSnapshotData>
{
    public int NetEntId { get; set; }

    public PhysicsPropSnapshotData Snapshot { get; set; }
}
