using System.Numerics;
using Zell.Engine.Sound;

namespace Zell.Clankers.App;

/// <summary>
/// Finds the kinds of short sounds that mostly drown: in their first tenth of a second no third of an octave stands 5 dB out of all
/// that sounds besides.
/// </summary>
internal sealed class MaskedSounds
{
    private const int Window = 4096;
    private const double Clear = 3.16;   // 5 dB

    /// <summary>Between the moment that a sound finds a voice and the one in which it leaves the mixer.</summary>
    private const int Delay = 360;

    private readonly List<(string Name, short[] Samples, float Gain, int Start)> begun = [];

    public void Add(string name, short[] samples, float gain, int start) => begun.Add((name, samples, gain, start + Delay));

    /// <param name="stereo">All that was heard.</param>
    public IEnumerable<string> Find(float[] stereo) => begun
        .Where(sound => (sound.Start + Window) * 2 < stereo.Length)
        .GroupBy(sound => sound.Name)
        .Where(kind => kind.Count(sound => Drowns(sound.Samples, sound.Gain, sound.Start, stereo)) * 2 > kind.Count())
        .Select(kind => kind.Key)
        .Order(StringComparer.Ordinal);

    private static bool Drowns(short[] samples, float gain, int start, float[] stereo)
    {
        var own = Bands(index => index < samples.Length ? samples[index] * gain / 32768 : 0);
        var left = Bands(index => stereo[(start + index) * 2]);
        var right = Bands(index => stereo[((start + index) * 2) + 1]);
        for (var band = 0; band < own.Length; band++)
        {
            var others = Math.Max(left[band] + right[band] - own[band], own[band] * 0.01);
            if (own[band] > 1e-9 && own[band] > others * Clear)
            {
                return false;
            }
        }

        return true;
    }

    /// <summary>The energy in each third of an octave from 100 Hz on.</summary>
    private static double[] Bands(Func<int, float> sample)
    {
        var values = new Complex[Window];
        for (var index = 0; index < Window; index++)
        {
            values[index] = sample(index) * (0.5 - (0.5 * Math.Cos(Math.Tau * index / Window)));
        }

        Transform(values);
        var bands = new double[21];
        for (var bin = 1; bin < Window / 2; bin++)
        {
            var band = (int)Math.Floor(Math.Log2((double)bin * Mixer.Rate / Window / 89) * 3);
            if (band >= 0 && band < bands.Length)
            {
                bands[band] += values[bin].Magnitude * values[bin].Magnitude / Window;
            }
        }

        return bands;
    }

    private static void Transform(Complex[] values)
    {
        for (int i = 1, j = 0; i < values.Length; i++)
        {
            var bit = values.Length >> 1;
            for (; (j & bit) != 0; bit >>= 1)
            {
                j ^= bit;
            }

            j ^= bit;
            if (i < j)
            {
                (values[i], values[j]) = (values[j], values[i]);
            }
        }

        for (var length = 2; length <= values.Length; length *= 2)
        {
            var turn = Complex.FromPolarCoordinates(1, -Math.Tau / length);
            for (var first = 0; first < values.Length; first += length)
            {
                var factor = Complex.One;
                for (var index = first; index < first + (length / 2); index++, factor *= turn)
                {
                    var (a, b) = (values[index], values[index + (length / 2)] * factor);
                    (values[index], values[index + (length / 2)]) = (a + b, a - b);
                }
            }
        }
    }
}
