/*
 * Holds what is recorded of a coin for one tick, in whole steps instead of floats; CoinKind.Copy
 * fills it from the components and reads it back into them. SnapshotLayout.Describe lists the
 * fields by type, name and order of declaration, so renaming or moving one changes the layout that
 * peers compare.
 */
using Zell.Halcyon.Net;

namespace Zell.Clankers.Codecs;

/// <summary>The replicated state of a coin at a tick.</summary>
public struct CoinSnapshotData : IHcNetEntitySnapshotData
{
    public uint tick;

    public int CollectableComponentstateValue;
    public HcNetEntityReference CollectableComponentcollectorEntityValue;
    public FixedTime CollectableComponenttimerValue;
    public FixedVector3<Thousandths> PhysicsVelocityLinearValue;
    public FixedVector3<Thousandths> PhysicsVelocityAngularValue;

    [TurnedBy(nameof(PhysicsVelocityAngularValue))]
    public FixedQuaternion<Thousandths> RotationValueValue;

    /// <summary>
    /// Velocity and translation both count in thousandths, hence the 1: a value of 1.5 is 1500
    /// steps in either.
    /// </summary>
    [MovedBy(nameof(PhysicsVelocityLinearValue), nameof(RotationValueValue), finer: 1)]
    public FixedVector3<Thousandths> TranslationValueValue;

    public uint Tick
    {
        readonly get => tick;
        set => tick = value;
    }
}

/// <summary>Asks a client to create a coin.</summary>
public struct CoinNetSpawnRequest : IHcNetEntitySpawnRequest<CoinSnapshotData>
{
    public int NetEntId { get; set; }

    public CoinSnapshotData Snapshot { get; set; }
}
