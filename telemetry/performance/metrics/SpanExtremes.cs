/*
 * Finds the largest or smallest value of a span in one pass.
 */
namespace Zell.Performance.PerformanceModule;

internal static class SpanExtremes
{
    internal static float Max(this Span<float> values)
    {
        // An empty span throws here. One NaN makes the whole result NaN.
        var most = values[0];
        foreach (var value in values)
        {
            most = MathF.Max(most, value);
        }

        return most;
    }

    internal static float Min(this Span<float> values)
    {
        // Starting from 0 instead would hide a least value above it.
        var least = values[0];
        foreach (var value in values)
        {
            least = MathF.Min(least, value);
        }

        return least;
    }
}
