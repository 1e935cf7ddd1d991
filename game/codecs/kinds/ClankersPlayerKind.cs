/*
 * Replicates who owns a player entity, whether the player is ready, and the team. Saving and
 * applying run the same Copy, and the FieldCopier that it is given decides the direction, so a
 * pair listed once works both ways.
 */
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Codecs;

/// <summary>What travels of a player.</summary>
internal sealed class ClankersPlayerKind()
    : ClankersEntityKind<ClankersPlayerEntity, ClankersPlayerSnapshotData, ClankersPlayerNetSpawnRequest>(capacity: 16)
{
    protected override Query WithReplicated(Query query) => query.With<HcOwnedByPlayer, ClankersPlayerComponent, TeamComponent>();

    protected override void Copy(Row entity, ref ClankersPlayerSnapshotData snapshot, FieldCopier fields)
    {
        fields.Copy(ref entity.Write<HcOwnedByPlayer>().playerId, ref snapshot.HcOwnedByPlayerplayerIdValue);
        fields.Copy(ref entity.Write<ClankersPlayerComponent>().ready, ref snapshot.ClankersPlayerComponentreadyValue);
        // CopyEnum looks at the enum through a reference to an int, so TeamComponent's enum has to
        // stay 32 bits wide; a narrower one would drag neighbouring bytes along.
        fields.CopyEnum(ref entity.Write<TeamComponent>().Value, ref snapshot.TeamComponentValueValue);
    }
}
