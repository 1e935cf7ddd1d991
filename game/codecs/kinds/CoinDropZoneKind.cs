/*
 * Replicates a drop zone's score and nothing else, through one Copy that moves the value from
 * ScoreComponent into the record or back, as the FieldCopier directs.
 */
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;

namespace Zell.Clankers.Codecs;

/// <summary>What travels of a drop zone.</summary>
internal sealed class CoinDropZoneKind()
    : ClankersEntityKind<CoinDropZoneEntity, CoinDropZoneSnapshotData, CoinDropZoneNetSpawnRequest>(capacity: 4)
{
    protected override Query WithReplicated(Query query) => query.With<ScoreComponent>();

    protected override void Copy(Row entity, ref CoinDropZoneSnapshotData snapshot, FieldCopier fields) =>
        fields.Copy(ref entity.Write<ScoreComponent>().Value, ref snapshot.ScoreComponentValueValue);
}
