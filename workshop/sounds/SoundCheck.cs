/*
 * Measures a packed sound and returns the first complaint that applies, or null. Complain tests
 * loudness, peak, loop seam and offset in that order, so a sound with several faults shows only
 * one at a time.
 */
using Zell.Engine.Sound;

namespace Zell.Clankers.Workshop;

/// <summary>Finds by figures what ears would complain about.</summary>
internal static class SoundCheck
{
    /// <summary>-1 dB.</summary>
    private const double HighestPeak = 0.891;

    private const double MostOffset = 0.002;

    internal static string? Complain(short[] packed, bool isLoop, double wanted, double mostOff)
    {
        // Widened to float first: Math.Abs of the short -32768 would throw, while here it gives 1.
        var samples = Array.ConvertAll(packed, sample => sample / 32768f);
        var loudness = Loudness.Loudest(samples, isLoop);
        if (Math.Abs(loudness - wanted) > mostOff)
        {
            return FormattableString.Invariant(
                $"has {loudness:0.0} LUFS instead of {wanted:0.0}: it is too short or too sharp for its group.");
        }

        return samples.Max(Math.Abs) > HighestPeak ? "has a peak above -1 dB."
            : isLoop && SeamOf(samples) >= 1 ? "clicks where its end meets its start."
            : Math.Abs(samples.Average()) > MostOffset ? "does not swing about zero."
            : null;
    }

    /// <summary>How badly the seam of a loop breaks the run of the samples, beside the sharpest bend inside.</summary>
    private static double SeamOf(float[] samples)
    {
        // Each bend is a third difference, which is zero along any parabola. Those at 0, 1 and 2
        // reach back across the seam. The tiny start of inside keeps a silent loop from dividing
        // by zero.
        var (inside, seam) = (1e-6, 0.0);
        for (var index = 0; index < samples.Length; index++)
        {
            var bend = Math.Abs(At(index) - (3 * At(index - 1)) + (3 * At(index - 2)) - At(index - 3));
            (inside, seam) = index < 3 ? (inside, Math.Max(seam, bend)) : (Math.Max(inside, bend), seam);
        }

        return seam / inside;

        double At(int index) => samples[(index + samples.Length) % samples.Length];
    }
}
