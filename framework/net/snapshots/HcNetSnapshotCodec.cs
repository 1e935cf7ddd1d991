using System.Runtime.InteropServices;
using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>Sends records of any kind: each number as its difference from what an older record lets one expect.</summary>
internal static class HcNetSnapshotCodec
{
    /// <summary>Writes everything but the tick, which the message carries once for all.</summary>
    internal static void Serialize<T>(in T snapshot, in HcNetBasis<T> basis, ref AdaptiveWriter writer) where T : unmanaged, IHcNetEntitySnapshotData
    {
        if (AreEqual(snapshot, basis.Newest))
        {
            SerializeUnchanged(ref writer);
            return;
        }

        writer.WriteMark(true);
        var foretold = basis.Foretold;
        var bases = WritableNumbers(ref foretold);
        var values = Numbers(snapshot);
        Write(ref writer, Topic.States, HcNetRecordLayout<T>.States, values, bases);
        Write(ref writer, Topic.Motions, HcNetRecordLayout<T>.Velocities, values, bases);
        HcNetRecordLayout<T>.ForetellPoses(Numbers(basis.Newest), values, basis.TicksUntil(snapshot.Tick), bases);
        Write(ref writer, Topic.Motions, HcNetRecordLayout<T>.Poses, values, bases);
        HcNetRecordLayout<T>.Derive(values, bases);
        Write(ref writer, Topic.States, HcNetRecordLayout<T>.Derived, values, bases);
    }

    /// <summary>Writes a record of which it is known that it equals the newest that the client has. Most things lie about.</summary>
    internal static void SerializeUnchanged(ref AdaptiveWriter writer) => writer.WriteMark(false);

    /// <summary>Whether two records say the same, each of its own tick.</summary>
    internal static bool AreEqual<T>(in T snapshot, in T other) where T : unmanaged, IHcNetEntitySnapshotData =>
        Numbers(snapshot).SequenceEqual(Numbers(other));

    internal static T Deserialize<T>(uint tick, in HcNetBasis<T> basis, ref AdaptiveReader reader) where T : unmanaged, IHcNetEntitySnapshotData
    {
        var snapshot = basis.Newest;
        if (reader.ReadMark())
        {
            snapshot = basis.Foretold;
            var values = WritableNumbers(ref snapshot);
            Read(ref reader, Topic.States, HcNetRecordLayout<T>.States, values);
            Read(ref reader, Topic.Motions, HcNetRecordLayout<T>.Velocities, values);
            HcNetRecordLayout<T>.ForetellPoses(Numbers(basis.Newest), values, basis.TicksUntil(tick), values);
            Read(ref reader, Topic.Motions, HcNetRecordLayout<T>.Poses, values);
            HcNetRecordLayout<T>.Derive(values, values);
            Read(ref reader, Topic.States, HcNetRecordLayout<T>.Derived, values);
        }

        snapshot.Tick = tick;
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

    private static void Write(ref AdaptiveWriter writer, Topic topic, int[] places, scoped ReadOnlySpan<int> values, scoped ReadOnlySpan<int> bases)
    {
        foreach (var place in places)
        {
            writer.Write(topic, unchecked(bases[place] - values[place]));
        }
    }

    private static void Read(ref AdaptiveReader reader, Topic topic, int[] places, scoped Span<int> values)
    {
        foreach (var place in places)
        {
            values[place] = unchecked(values[place] - reader.Read(topic));
        }
    }

    private static ReadOnlySpan<int> Numbers<T>(in T snapshot) where T : unmanaged =>
        MemoryMarshal.Cast<T, int>(new ReadOnlySpan<T>(in snapshot))[1..];

    private static Span<int> WritableNumbers<T>(ref T snapshot) where T : unmanaged =>
        MemoryMarshal.Cast<T, int>(new Span<T>(ref snapshot))[1..];
}
