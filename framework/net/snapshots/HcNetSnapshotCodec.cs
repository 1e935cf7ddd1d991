using System.Runtime.InteropServices;
using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>Sends records of any kind: each number as its difference from the same number of an older record.</summary>
public static class HcNetSnapshotCodec
{
    /// <summary>Writes everything but the tick, which the message carries once for all.</summary>
    public static void Serialize<T>(in T snapshot, in T baseline, ref AdaptiveWriter writer) where T : unmanaged, IHcNetEntitySnapshotData
    {
        var values = Numbers(snapshot);
        var bases = Numbers(baseline);

        // Most things stand still or go on as foretold: one number says so.
        var isSame = values.SequenceEqual(bases);
        writer.Write(isSame ? 0 : 1);
        if (isSame)
        {
            return;
        }

        for (var index = 0; index < values.Length; index++)
        {
            if (!T.Unsent.Contains(index))
            {
                writer.Write(unchecked(bases[index] - values[index]));
            }
        }
    }

    public static T Deserialize<T>(uint tick, in T baseline, ref AdaptiveReader reader) where T : unmanaged, IHcNetEntitySnapshotData
    {
        var snapshot = new T { Tick = tick };
        var values = WritableNumbers(ref snapshot);
        var bases = Numbers(baseline);
        if (reader.Read() == 0)
        {
            snapshot = baseline;
            snapshot.Tick = tick;
            return snapshot;
        }

        for (var index = 0; index < values.Length; index++)
        {
            if (!T.Unsent.Contains(index))
            {
                values[index] = unchecked(bases[index] - reader.Read());
            }
        }

        return snapshot;
    }

    /// <summary>What the newest of three records becomes until a tick if it goes on changing as it did. It keeps its own tick.</summary>
    public static T PredictDelta<T>(uint tick, T newest, in T older, in T oldest) where T : unmanaged, IHcNetEntitySnapshotData
    {
        var predictor = new HcNetDeltaPredictor(tick, newest.Tick, older.Tick, oldest.Tick);
        var values = WritableNumbers(ref newest);
        var second = Numbers(older);
        var third = Numbers(oldest);
        for (var index = 0; index < values.Length; index++)
        {
            if (!T.Unsent.Contains(index))
            {
                values[index] = predictor.PredictInt(values[index], second[index], third[index]);
            }
        }

        return newest;
    }

    private static ReadOnlySpan<int> Numbers<T>(in T snapshot) where T : unmanaged =>
        MemoryMarshal.Cast<T, int>(new ReadOnlySpan<T>(in snapshot))[1..];

    private static Span<int> WritableNumbers<T>(ref T snapshot) where T : unmanaged =>
        MemoryMarshal.Cast<T, int>(new Span<T>(ref snapshot))[1..];
}
