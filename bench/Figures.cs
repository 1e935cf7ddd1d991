using System.Diagnostics;
using System.Globalization;

namespace Zell.Clankers.Bench;

/// <summary>Takes and prints figures, one a line: <c>name: value unit</c>.</summary>
public static class Figures
{
    private const int Samples = 21;

    public static void Print(string name, double value, string unit) =>
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{name}: {value:0.###} {unit}"));

    /// <summary>What one call costs once it has run for a while: the median time, and the bytes allocated on this thread.</summary>
    public static Cost Measure(Action action)
    {
        // The first calls run slow code. The compiler replaces it twice, each time after a tenth of a second without new code and
        // some 30 calls that follow.
        var calls = 1;
        for (var round = 0; round < 8; round++)
        {
            var warmUp = Math.Max(calls, 40);
            calls = (int)Math.Clamp(warmUp * 5e6 / Time(action, warmUp), 1, 1_000_000);
            Thread.Sleep(120);
        }

        var times = new double[Samples];
        var before = GC.GetAllocatedBytesForCurrentThread();
        foreach (ref var time in times.AsSpan())
        {
            time = Time(action, calls) / calls;
        }

        var bytes = GC.GetAllocatedBytesForCurrentThread() - before;
        Array.Sort(times);
        return new Cost(times[Samples / 2], (double)bytes / Samples / calls);
    }

    private static double Time(Action action, int calls)
    {
        var start = Stopwatch.GetTimestamp();
        for (var call = 0; call < calls; call++)
        {
            action();
        }

        return Stopwatch.GetElapsedTime(start).TotalNanoseconds;
    }
}

public readonly record struct Cost(double Nanoseconds, double Bytes)
{
    public double Milliseconds => Nanoseconds / 1_000_000;
}
