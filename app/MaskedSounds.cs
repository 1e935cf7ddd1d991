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
        var own = Bands(index => index < samples.Length ? samples[index] * gain / 32768 : 0.0);
        var left = Bands(index => stereo[(start + index) * 2]);
        var right = Bands(index => stereo[((start + index) * 2) + 1]);
        for (var band = 0; band < own.Length; band++)
        {
            var others = Math.Max(left[band] + right[band] - own[band], own[band] * 0.01);
            if (own[band] > 1e-6 && own[band] > others * Clear)
            {
                return false;
            }
        }

        return true;
    }

    private static double[] Bands(Func<int, double> sample) => Spectrum.Measure(sample, Window, lowest: 100, perOctave: 3, count: 21);
}
