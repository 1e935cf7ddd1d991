namespace Zell.Engine.Sound;

/// <summary>How loud people find a sound, in LUFS: ITU-R BS.1770 at 48,000 samples a second.</summary>
public static class Loudness
{
    private const int Window = 19200;

    /// <summary>The loudest 400 ms, which fits blows as well as loops. What is shorter counts as followed by silence.</summary>
    public static double Loudest(ReadOnlySpan<float> samples, bool isLoop)
    {
        var energy = new double[(isLoop ? Math.Max(samples.Length, Window) : samples.Length) + 1];
        var filter = default(Weighting);
        for (var index = 0; index + 1 < energy.Length; index++)
        {
            var heard = filter.Next(samples[index % samples.Length]);
            energy[index + 1] = energy[index] + (heard * heard);
        }

        var most = 0.0;
        for (var start = 0; start == 0 || start + Window < energy.Length; start += 480)
        {
            most = Math.Max(most, energy[Math.Min(energy.Length - 1, start + Window)] - energy[start]);
        }

        return ToLufs(most);
    }

    /// <summary>The loudness of something long, without its pauses.</summary>
    /// <param name="stereo">Left and right in turns.</param>
    public static double Integrated(ReadOnlySpan<float> stereo)
    {
        var (left, right) = (default(Weighting), default(Weighting));
        var tenths = new double[stereo.Length / 2 / (Window / 4)];
        for (var index = 0; index < tenths.Length * (Window / 4); index++)
        {
            var (l, r) = (left.Next(stereo[index * 2]), right.Next(stereo[(index * 2) + 1]));
            tenths[index / (Window / 4)] += (l * l) + (r * r);
        }

        var blocks = Enumerable.Range(0, Math.Max(0, tenths.Length - 3))
            .Select(first => tenths[first] + tenths[first + 1] + tenths[first + 2] + tenths[first + 3])
            .Where(block => ToLufs(block) > -70)
            .ToArray();
        if (blocks.Length == 0)
        {
            return ToLufs(0);
        }

        var gate = ToLufs(blocks.Average()) - 10;
        return ToLufs(blocks.Where(block => ToLufs(block) > gate).Average());
    }

    /// <summary>The samples as strong as the ear finds them.</summary>
    public static double[] Weigh(ReadOnlySpan<float> samples)
    {
        var (filter, heard) = (default(Weighting), new double[samples.Length]);
        for (var index = 0; index < samples.Length; index++)
        {
            heard[index] = filter.Next(samples[index]);
        }

        return heard;
    }

    private static double ToLufs(double energy) => -0.691 + (10 * Math.Log10((energy / Window) + 1e-12));

    /// <summary>The ear's own weighting: more of the heights, less of the depths.</summary>
    private struct Weighting
    {
        private double a1;
        private double a2;
        private double b1;
        private double b2;

        internal double Next(double sample)
        {
            var w = sample + (1.69065929318241 * a1) - (0.73248077421585 * a2);
            var shelf = (1.53512485958697 * w) - (2.69169618940638 * a1) + (1.19839281085285 * a2);
            (a2, a1) = (a1, w);
            w = shelf + (1.99004745483398 * b1) - (0.99007225036621 * b2);
            var heard = w - (2 * b1) + b2;
            (b2, b1) = (b1, w);
            return heard;
        }
    }
}
