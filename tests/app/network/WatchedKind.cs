/*
 * Checks that clients receive the snapshots the server saved. WatchedKind wraps another kind and
 * forwards its query, Save and Apply; at the server Save stores the filled snapshot in a
 * RecordedTruth, and at a client Apply compares what arrived with it. Both ends must share one
 * RecordedTruth, and a tick must be saved before a client applies it, or it counts as wrong.
 */
using System.Runtime.InteropServices;
using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Tests.App;

/// <summary>What the server has recorded of all entities, to be compared with what clients receive.</summary>
internal sealed class RecordedTruth
{
    private readonly Dictionary<(uint Tick, int NetEntId), int[]> records = [];

    public int RightRecords { get; private set; }

    public List<string> WrongRecords { get; } = [];

    public void Remember<T>(int netEntId, T snapshot) where T : unmanaged, IHcNetEntitySnapshotData =>
        records[(snapshot.Tick, netEntId)] = SentNumbers(ref snapshot);

    public void Compare<T>(int netEntId, T snapshot) where T : unmanaged, IHcNetEntitySnapshotData
    {
        // A snapshot without a record counts as wrong, like one whose numbers differ. Numbers are
        // compared as raw bits, so 0f and -0f differ.
        if (records.TryGetValue((snapshot.Tick, netEntId), out var right) && right.AsSpan().SequenceEqual(SentNumbers(ref snapshot)))
        {
            RightRecords++;
        }
        else
        {
            WrongRecords.Add($"{typeof(T).Name} of {netEntId} at {snapshot.Tick}");
        }
    }

    private static int[] SentNumbers<T>(ref T snapshot) where T : unmanaged, IHcNetEntitySnapshotData
    {
        // Dropping the first int makes index 0 stand for bytes 4 to 7 of the struct, and Unsent
        // has to count the same way. ToArray copies, so the zeroing below leaves the snapshot as
        // it was.
        var numbers = MemoryMarshal.Cast<T, int>(new Span<T>(ref snapshot))[1..].ToArray();
        foreach (var index in HcNetRecordLayout<T>.Unsent)
        {
            numbers[index] = 0;
        }

        return numbers;
    }
}

/// <summary>A replicated kind of the game whose records are watched at both ends.</summary>
internal sealed class WatchedKind<TEntity, TSnapshot, TSpawnRequest>(
    HcNetEntityKind<TEntity, TSnapshot, TSpawnRequest> kind, RecordedTruth truth, bool isServer)
    : HcNetEntityKind<TEntity, TSnapshot, TSpawnRequest>(capacity: 8)
    where TEntity : struct, IComponent
    where TSnapshot : unmanaged, IHcNetEntitySnapshotData
    where TSpawnRequest : struct, IHcNetEntitySpawnRequest<TSnapshot>
{
    protected internal override Query WithReplicated(Query query) => kind.WithReplicated(query);

    protected internal override void Save(Row entity, ref TSnapshot snapshot, HcNetReferenceResolver references)
    {
        kind.Save(entity, ref snapshot, references);
        // Recording has to follow kind.Save, which fills the snapshot.
        if (isServer)
        {
            truth.Remember(entity.Read<HcNetEntity>().netEntId, snapshot);
        }
    }

    protected internal override void Apply(Row entity, in TSnapshot snapshot, HcNetReferenceResolver references)
    {
        // What has not come from the server the client has foretold itself.
        if (entity.Has<HcNetPredictedEntity>() && entity.Read<HcNetPredictedEntity>().latestReceivedTick == snapshot.Tick)
        {
            truth.Compare(entity.Read<HcNetEntity>().netEntId, snapshot);
        }

        kind.Apply(entity, snapshot, references);
    }
}
