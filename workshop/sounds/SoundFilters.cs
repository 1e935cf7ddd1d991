namespace Zell.Clankers.Workshop;

/// <summary>What is done to a sound as a whole. Around a ring everything runs twice, so that its start knows its end.</summary>
internal static class SoundFilters
{
    private static readonly int[] EchoLengths = [1361, 1847, 2371, 2903];

    /// <summary>Four crossed delays with felt in them: the parapet of a roof, not a hall.</summary>
    internal static void Echo(float[] buffer, double share, bool isRing)
    {
        var lines = EchoLengths.Select(length => new double[length]).ToArray();
        var dry = buffer.ToArray();
        Span<double> low = stackalloc double[lines.Length];
        var step = 0;
        for (var turn = isRing ? 0 : 1; turn < 2; turn++)
        {
            for (var index = 0; index < buffer.Length; index++, step++)
            {
                var sum = 0.0;
                for (var line = 0; line < lines.Length; line++)
                {
                    low[line] += 0.35 * (lines[line][step % EchoLengths[line]] - low[line]);
                    sum += low[line];
                }

                for (var line = 0; line < lines.Length; line++)
                {
                    lines[line][step % EchoLengths[line]] = dry[index] + (0.62 * (low[line] - (0.5 * sum)));
                }

                if (turn == 1)
                {
                    buffer[index] = dry[index] + (float)(share * sum);
                }
            }
        }
    }

    internal static void HighPass(float[] buffer, double hz, bool isRing)
    {
        var keep = Math.Exp(-2 * Math.PI * hz / Synth.Rate);
        var (before, value) = (0.0, 0.0);
        for (var turn = isRing ? 0 : 1; turn < 2; turn++)
        {
            for (var index = 0; index < buffer.Length; index++)
            {
                double sample = buffer[index];
                value = keep * (value + sample - before);
                before = sample;
                if (turn == 1)
                {
                    buffer[index] = (float)value;
                }
            }
        }
    }

    /// <summary>Cuts where the sound has fallen 66 dB below its peak, and fades the last 10 ms.</summary>
    internal static float[] Trim(float[] buffer)
    {
        const int fade = 480;
        var floor = buffer.Max(Math.Abs) * 0.0005f;
        var end = Math.Min(buffer.Length, Array.FindLastIndex(buffer, sample => Math.Abs(sample) >= floor) + 1 + fade);
        var cut = buffer[..end];
        for (var index = 0; index < Math.Min(fade, end); index++)
        {
            cut[end - 1 - index] *= (float)index / fade;
        }

        return cut;
    }

    /// <summary>Brings a sound to its loudness. Peaks over -6 dB are bent, never cut; nothing passes -1 dB.</summary>
    internal static short[] Pack(float[] samples, double gain) => Array.ConvertAll(samples, sample =>
    {
        var value = sample * gain;
        var size = Math.Abs(value);
        value = size > 0.5 ? Math.Sign(value) * (0.5 + (0.39 * Math.Tanh((size - 0.5) / 0.39))) : value;
        return (short)Math.Round(value * short.MaxValue);
    });

    /// <summary>Lets a band of tones pass.</summary>
    internal struct Band
    {
        private double swing;
        private double damp;
        private double one;
        private double two;

        internal void Set(double hz, double damping) => (swing, damp) = (Math.Tan(Math.PI * hz / Synth.Rate), damping);

        internal double Next(double sample)
        {
            var high = (sample - (one * (swing + damp)) - two) / (1 + (swing * (swing + damp)));
            var band = (swing * high) + one;
            var low = (swing * band) + two;
            (one, two) = ((swing * high) + band, (swing * band) + low);
            return band * damp;
        }
    }
}
