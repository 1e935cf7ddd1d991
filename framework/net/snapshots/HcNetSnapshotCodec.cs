using System.Runtime.InteropServices;
using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>Sends records of any kind: each number as its difference from what an older record lets one expect.</summary>
internal static class HcNetSnapshotCodec
{
    /// <summary>Writes everything but the tick, which the message carries once for all.</summary>
    internal static void Serialize<T>(in T snapshot, in HcNetBasis<T> basis, ref AdaptiveWriter writer) where T : unmanaged, IHcNetEntitySnapshotData
    {
        var topic = RecordTopic(IsBusy(basis));
        if (AreEqual(snapshot, basis.Newest))
        {
            writer.WriteMark(topic, false);
            return;
        }

        writer.WriteMark(topic, true);
        var written = snapshot;
        Code(ref writer, basis, ref written);
    }

    /// <summary>Writes a record of which it is known that it equals those that the client has. Most things lie about.</summary>
    /// <param name="writer">The message.</param>
    /// <param name="isBusy">Whether the client has too few of them to tell.</param>
    internal static void SerializeUnchanged(ref AdaptiveWriter writer, bool isBusy) => writer.WriteMark(RecordTopic(isBusy), false);

    /// <summary>Whether two records say the same, each of its own tick.</summary>
    internal static bool AreEqual<T>(in T snapshot, in T other) where T : unmanaged, IHcNetEntitySnapshotData =>
        Numbers(snapshot).SequenceEqual(Numbers(other));

    internal static T Deserialize<T>(uint tick, in HcNetBasis<T> basis, ref AdaptiveReader reader) where T : unmanaged, IHcNetEntitySnapshotData
    {
        var snapshot = basis.Newest;
        snapshot.Tick = tick;
        if (reader.ReadMark(RecordTopic(IsBusy(basis))))
        {
            Code(ref reader, basis, ref snapshot);
        }

        return snapshot;
    }

    /// <summary>What the newest of three records becomes until a tick if it goes on changing as it did. It keeps its own tick.</summary>
    internal static T PredictDelta<T>(uint tick, T newest, in T older, in T oldest) where T : unmanaged, IHcNetEntitySnapshotData
    {
        var values = WritableNumbers(ref newest);
        var second = Numbers(older);
        var third = Numbers(oldest);
        if (values.SequenceEqual(second))
        {
            return newest;
        }

        var predictor = new HcNetDeltaPredictor(tick, newest.Tick, older.Tick, oldest.Tick);
        foreach (var places in (ReadOnlySpan<int[]>)[HcNetRecordLayout<T>.States, HcNetRecordLayout<T>.Velocities])
        {
            foreach (var place in places)
            {
                values[place] = predictor.PredictInt(values[place], second[place], third[place]);
            }
        }

        return newest;
    }

    /// <summary>Passes on the numbers of a record. What has gone before helps to foretell what follows.</summary>
    private static void Code<T, TCoder>(ref TCoder coder, in HcNetBasis<T> basis, ref T snapshot)
        where T : unmanaged, IHcNetEntitySnapshotData
        where TCoder : IAdaptiveCoder, allows ref struct
    {
        var ticks = basis.TicksUntil(snapshot.Tick);
        var older = basis.Older.GetValueOrDefault();
        var history = new HcNetRecordHistory(Numbers(basis.Newest), basis.Older is null ? default : Numbers(older));
        var foretold = Numbers(basis.Foretold);
        var values = WritableNumbers(ref snapshot);
        foreach (var place in HcNetRecordLayout<T>.States)
        {
            values[place] = coder.Code(history.TopicOf(Topic.States, place), foretold[place], values[place]);
        }

        foreach (var place in HcNetRecordLayout<T>.Velocities)
        {
            values[place] = coder.Code(history.TopicOf(Topic.Speeds, place), foretold[place], values[place]);
        }

        foreach (var turn in HcNetRecordLayout<T>.Turns)
        {
            turn.Code(ref coder, history, values, ticks);
        }

        foreach (var move in HcNetRecordLayout<T>.Moves)
        {
            move.Code(ref coder, history, values, ticks);
        }

        foreach (var (place, source, coarser) in HcNetRecordLayout<T>.Derivations)
        {
            values[place] = coder.Code(Topic.Remainders, values[source] / coarser, values[place]);
        }
    }

    private static bool IsBusy<T>(in HcNetBasis<T> basis) where T : unmanaged, IHcNetEntitySnapshotData =>
        basis.Older is not { } older || !AreEqual(basis.Newest, older);

    private static Topic RecordTopic(bool isBusy) => isBusy ? Topic.BusyRecords : Topic.Records;

    private static ReadOnlySpan<int> Numbers<T>(in T snapshot) where T : unmanaged =>
        MemoryMarshal.Cast<T, int>(new ReadOnlySpan<T>(in snapshot))[1..];

    private static Span<int> WritableNumbers<T>(ref T snapshot) where T : unmanaged =>
        MemoryMarshal.Cast<T, int>(new Span<T>(ref snapshot))[1..];
}
