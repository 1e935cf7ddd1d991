/*
 * Ties each replicated kind's entity, spawn request and snapshot record together for
 * HcNetEntitySpawnSystem, and says whether the kind is predicted. The classes are abstract: a
 * concrete system derives from one, passes its World on and takes over both choices, unless it
 * overrides UsesPrediction again. The three types have to be those that the matching kind in
 * ClankersEntityKinds names, or the records that are sent and those that are spawned from would
 * differ.
 */
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Codecs;

/// <summary>What the spawn system of each kind is built on.</summary>
public abstract class BaseVehicleSpawnSystem(World world)
    : HcNetEntitySpawnSystem<VehicleEntity, VehicleNetSpawnRequest, VehicleSnapshotData>(world)
{
    public override bool UsesPrediction => true;
}

/// <summary>
/// The request stands before the snapshot here, while ClankersEntityKind takes the snapshot first.
/// </summary>
public abstract class BasePhysicsPropSpawnSystem(World world)
    : HcNetEntitySpawnSystem<PhysicsPropEntity, PhysicsPropNetSpawnRequest, PhysicsPropSnapshotData>(world)
{
    public override bool UsesPrediction => true;
}

public abstract class BaseCoinDropZoneSpawnSystem(World world)
    : HcNetEntitySpawnSystem<CoinDropZoneEntity, CoinDropZoneNetSpawnRequest, CoinDropZoneSnapshotData>(world)
{
    /// <summary>
    /// The one kind here without prediction: besides the tick its record holds only a score, with
    /// no velocity or timer.
    /// </summary>
    public override bool UsesPrediction => false;
}

public abstract class BaseCoinSpawnSystem(World world)
    : HcNetEntitySpawnSystem<CoinEntity, CoinNetSpawnRequest, CoinSnapshotData>(world)
{
    public override bool UsesPrediction => true;
}

public abstract class BaseGamemodeSpawnSystem(World world)
    : HcNetEntitySpawnSystem<GamemodeEntity, GamemodeNetSpawnRequest, GamemodeSnapshotData>(world)
{
    public override bool UsesPrediction => true;
}

public abstract class BaseClankersPlayerSpawnSystem(World world)
    : HcNetEntitySpawnSystem<ClankersPlayerEntity, ClankersPlayerNetSpawnRequest, ClankersPlayerSnapshotData>(world)
{
    public override bool UsesPrediction => true;
}

public abstract class BaseProjectileSpawnSystem(World world)
    : HcNetEntitySpawnSystem<ProjectileEntity, ProjectileNetSpawnRequest, ProjectileSnapshotData>(world)
{
    public override bool UsesPrediction => true;
}
