/*
 * Replicates the motion of a loose thing: velocities, rotation and translation, each in
 * thousandths. The pairs don't depend on each other, so their order in Copy doesn't matter.
 */
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;

namespace Zell.Clankers.Codecs;

/// <summary>What travels of a loose thing.</summary>
internal sealed class PhysicsPropKind()
    : ClankersEntityKind<PhysicsPropEntity, PhysicsPropSnapshotData, PhysicsPropNetSpawnRequest>(capacity: 64)
{
    protected override Query WithReplicated(Query query) => query.With<PhysicsVelocity, Rotation, Translation>();

    protected override void Copy(Row entity, ref PhysicsPropSnapshotData snapshot, FieldCopier fields)
    {
        fields.Copy(ref entity.Write<PhysicsVelocity>().Linear, ref snapshot.PhysicsVelocityLinearValue);
        fields.Copy(ref entity.Write<PhysicsVelocity>().Angular, ref snapshot.PhysicsVelocityAngularValue);
        // Applying restores the length 1 that cutting off has lost: two parts of 0.70711 are
        // recorded as 707 steps each and come back as about 0.70711, not 0.707.
        fields.Copy(ref entity.Write<Rotation>().Value, ref snapshot.RotationValueValue);
        fields.Copy(ref entity.Write<Translation>().Value, ref snapshot.TranslationValueValue);
    }
}
