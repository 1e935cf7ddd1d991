/*
 * Moves a coin's collecting state and its motion between the components and a CoinSnapshotData.
 * WithReplicated names the components that Copy writes, so a component added to one belongs in the
 * other too.
 */
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;

namespace Zell.Clankers.Codecs;

/// <summary>What travels of a coin.</summary>
internal sealed class CoinKind() : ClankersEntityKind<CoinEntity, CoinSnapshotData, CoinNetSpawnRequest>(capacity: 64)
{
    protected override Query WithReplicated(Query query) => query.With<CollectableComponent, PhysicsVelocity, Rotation, Translation>();

    protected override void Copy(Row entity, ref CoinSnapshotData snapshot, FieldCopier fields)
    {
        ref var collectable = ref entity.Write<CollectableComponent>();
        fields.CopyEnum(ref collectable.state, ref snapshot.CollectableComponentstateValue);
        // The collector is another entity, so the resolver translates the reference on saving as
        // well as on applying.
        fields.Copy(ref collectable.collectorEntity, ref snapshot.CollectableComponentcollectorEntityValue);
        // Saving changes the component too: 1.0001 is recorded as 3000 steps and written back as
        // 1, so the timer runs on from the value that is sent.
        fields.Copy(ref collectable.timer, ref snapshot.CollectableComponenttimerValue);
        fields.Copy(ref entity.Write<PhysicsVelocity>().Linear, ref snapshot.PhysicsVelocityLinearValue);
        fields.Copy(ref entity.Write<PhysicsVelocity>().Angular, ref snapshot.PhysicsVelocityAngularValue);
        fields.Copy(ref entity.Write<Rotation>().Value, ref snapshot.RotationValueValue);
        fields.Copy(ref entity.Write<Translation>().Value, ref snapshot.TranslationValueValue);
    }
}
