/*
 * Replicates a projectile's target, owner, life time, type and place, along with the stun it
 * deals. Copy handles the flat components itself and hands the nested stun data to CopyStun with
 * the same record and FieldCopier, so both follow one direction. Target and owner are entities and
 * go through the reference resolver.
 */
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;

namespace Zell.Clankers.Codecs;

/// <summary>What travels of a projectile, with all that it does to whom it hits.</summary>
internal sealed class ProjectileKind()
    : ClankersEntityKind<ProjectileEntity, ProjectileSnapshotData, ProjectileNetSpawnRequest>(capacity: 64)
{
    /// <summary>
    /// These seven components are the ones that Copy writes; a component that is added there has to
    /// be added here.
    /// </summary>
    protected override Query WithReplicated(Query query) => query
        .With<ProjectileTargetComponent, ProjectileOwner, ProjectileComponent, ProjectileStunData>()
        .With<ProjectileTypeIdentifier, Rotation, Translation>();

    protected override void Copy(Row entity, ref ProjectileSnapshotData snapshot, FieldCopier fields)
    {
        fields.Copy(ref entity.Write<ProjectileTargetComponent>().Value, ref snapshot.ProjectileTargetComponentValueValue);
        fields.Copy(ref entity.Write<ProjectileOwner>().Value, ref snapshot.ProjectileOwnerValueValue);
        // Chooses the overload for timers, which also puts the rounded time back into the
        // component when saving.
        fields.Copy(ref entity.Write<ProjectileComponent>().LifeTime, ref snapshot.ProjectileComponentLifeTimeValue);
        CopyStun(ref entity.Write<ProjectileStunData>(), ref snapshot, fields);
        fields.Copy(ref entity.Write<ProjectileTypeIdentifier>().Value, ref snapshot.ProjectileTypeIdentifierValueValue);
        fields.Copy(ref entity.Write<Rotation>().Value, ref snapshot.RotationValueValue);
        fields.Copy(ref entity.Write<Translation>().Value, ref snapshot.TranslationValueValue);
    }

    /// <summary>
    /// Takes the component and the record by reference because either may be the one written: the
    /// record on saving, the component on applying.
    /// </summary>
    private static void CopyStun(ref ProjectileStunData stun, ref ProjectileSnapshotData snapshot, FieldCopier fields)
    {
        fields.Copy(ref stun.StunnedStateId, ref snapshot.ProjectileStunDataStunnedStateIdValue);
        fields.Copy(ref stun.DamageData.DamageValue, ref snapshot.ProjectileStunDataDamageDataDamageValueValue);
        // A reference into the component, two levels deep. With a copy, saving would still work,
        // but the impulse that a client applies would be lost.
        ref var impulse = ref stun.ImpulseData;
        fields.Copy(ref impulse.Force, ref snapshot.ProjectileStunDataImpulseDataForceValue);
        fields.Copy(ref impulse.AngularForce, ref snapshot.ProjectileStunDataImpulseDataAngularForceValue);
        fields.Copy(ref impulse.Range, ref snapshot.ProjectileStunDataImpulseDataRangeValue);
        fields.Copy(ref impulse.IgnoreMass, ref snapshot.ProjectileStunDataImpulseDataIgnoreMassValue);
        fields.Copy(ref impulse.CancelInertiaPercent, ref snapshot.ProjectileStunDataImpulseDataCancelInertiaPercentValue);
        fields.Copy(
            ref impulse.PositionalVsInertialDirection, ref snapshot.ProjectileStunDataImpulseDataPositionalVsInertialDirectionValue);
    }
}
