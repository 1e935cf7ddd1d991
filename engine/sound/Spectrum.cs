using System.Numerics;

namespace Zell.Engine.Sound;

/// <summary>What sound is made of, for whoever measures it.</summary>
public static class Spectrum
{
    /// <summary>
    /// The energy in each band of a stretch of sound. Bands are parts of an octave; the first one is about the lowest frequency.
    /// </summary>
    /// <param name="sample">The sound, sample by sample.</param>
    /// <param name="size">The length of the stretch, a power of two.</param>
    /// <param name="lowest">In Hz.</param>
    /// <param name="perOctave">The number of bands in an octave.</param>
    /// <param name="count">The number of bands.</param>
    public static double[] Measure(Func<int, double> sample, int size, double lowest, int perOctave, int count)
    {
        var values = new Complex[size];
        for (var index = 0; index < size; index++)
        {
            values[index] = sample(index) * (0.5 - (0.5 * Math.Cos(Math.Tau * index / size)));
        }

        Transform(values);
        var bands = new double[count];
        for (var bin = 1; bin < size / 2; bin++)
        {
            var band = (int)Math.Round(Math.Log2((double)bin * Mixer.Rate / size / lowest) * perOctave);
            if (band >= 0 && band < count)
            {
                bands[band] += (values[bin].Real * values[bin].Real) + (values[bin].Imaginary * values[bin].Imaginary);
            }
        }

        return bands;
    }

    /// <summary>A fast Fourier transform in place.</summary>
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
