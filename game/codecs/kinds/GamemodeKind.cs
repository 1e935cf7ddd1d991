/*
 * Replicates the state, result and timer of the match, which lie together in one
 * GamemodeComponent.
 */
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;

namespace Zell.Clankers.Codecs;

/// <summary>What travels of where the match stands.</summary>
internal sealed class GamemodeKind() : ClankersEntityKind<GamemodeEntity, GamemodeSnapshotData, GamemodeNetSpawnRequest>(capacity: 1)
{
    protected override Query WithReplicated(Query query) => query.With<GamemodeComponent>();

    protected override void Copy(Row entity, ref GamemodeSnapshotData snapshot, FieldCopier fields)
    {
        // Held by reference, so that applying writes into the component itself; a plain local
        // would take the values and lose them.
        ref var gamemode = ref entity.Write<GamemodeComponent>();
        fields.CopyEnum(ref gamemode.state, ref snapshot.GamemodeComponentstateValue);
        fields.CopyEnum(ref gamemode.result, ref snapshot.GamemodeComponentresultValue);
        // This pair writes to the component when saving as well, since the timer goes on from its
        // rounded value.
        fields.Copy(ref gamemode.timer, ref snapshot.GamemodeComponenttimerValue);
    }
}
