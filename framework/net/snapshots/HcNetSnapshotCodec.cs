using System.Runtime.InteropServices;
using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>Sends records of any kind: each number as its difference from the same number of an older record.</summary>
public static class HcNetSnapshotCodec
{
    /// <summary>Writes everything but the tick, which the message carries once for all.</summary>
    public static void Serialize<T>(in T snapshot, in T baseline, ref AdaptiveWriter writer) where T : unmanaged, IHcNetEntitySnapshotData
    {
        // Most things stand still or go on as foretold: one number says so.
        if (AreEqual(snapshot, baseline))
        {
            SerializeUnchanged(ref writer);
            return;
        }

        writer.Write(1);
        var values = Numbers(snapshot);
        var bases = Numbers(baseline);
        foreach (var place in HcNetRecordLayout<T>.Sent)
        {
            writer.Write(unchecked(bases[place] - values[place]));
        }

        foreach (var derivation in HcNetRecordLayout<T>.Derived)
        {
            writer.Write(unchecked(derivation.From(values) - values[derivation.Place]));
        }
    }

    /// <summary>Writes a record of which it is known that it equals its baseline.</summary>
    public static void SerializeUnchanged(ref AdaptiveWriter writer) => writer.Write(0);

    /// <summary>Whether two records say the same, each of its own tick.</summary>
    public static bool AreEqual<T>(in T snapshot, in T other) where T : unmanaged, IHcNetEntitySnapshotData =>
        Numbers(snapshot).SequenceEqual(Numbers(other));

    public static T Deserialize<T>(uint tick, in T baseline, ref AdaptiveReader reader) where T : unmanaged, IHcNetEntitySnapshotData
    {
        var snapshot = reader.Read() == 0 ? baseline : ReadChanges(baseline, ref reader);
        snapshot.Tick = tick;
        return snapshot;
    }

    /// <summary>What the newest of three records becomes until a tick if it goes on changing as it did. It keeps its own tick.</summary>
    public static T PredictDelta<T>(uint tick, T newest, in T older, in T oldest) where T : unmanaged, IHcNetEntitySnapshotData
    {
        var values = WritableNumbers(ref newest);
        var second = Numbers(older);
        var third = Numbers(oldest);
        if (values.SequenceEqual(second))
        {
            return newest;
        }

        var predictor = new HcNetDeltaPredictor(tick, newest.Tick, older.Tick, oldest.Tick);
        foreach (var place in HcNetRecordLayout<T>.Sent)
        {
            values[place] = predictor.PredictInt(values[place], second[place], third[place]);
        }

        return newest;
    }

    private static T ReadChanges<T>(in T baseline, ref AdaptiveReader reader) where T : unmanaged, IHcNetEntitySnapshotData
    {
        var snapshot = default(T);
        var values = WritableNumbers(ref snapshot);
        var bases = Numbers(baseline);
        foreach (var place in HcNetRecordLayout<T>.Sent)
        {
            values[place] = unchecked(bases[place] - reader.Read());
        }

        foreach (var derivation in HcNetRecordLayout<T>.Derived)
        {
            values[derivation.Place] = unchecked(derivation.From(values) - reader.Read());
        }

        return snapshot;
    }

    private static ReadOnlySpan<int> Numbers<T>(in T snapshot) where T : unmanaged =>
        MemoryMarshal.Cast<T, int>(new ReadOnlySpan<T>(in snapshot))[1..];

    private static Span<int> WritableNumbers<T>(ref T snapshot) where T : unmanaged =>
        MemoryMarshal.Cast<T, int>(new Span<T>(ref snapshot))[1..];
}
