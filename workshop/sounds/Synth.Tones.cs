/*
 * Makes the samples of one tone and adds them to a sheet that other tones share. Strike sums
 * decaying sines, Blow sums the harmonics of one running phase, and Hiss filters noise. Pitch and
 * filters are worked out anew only every Stride samples, while phase and filter state run on in
 * between, so a new pitch makes no jump. On a ring, a Blow or Hiss part whose Length is 0 is
 * endless: it fills the ring exactly once and skips Breath.
 */
namespace Zell.Clankers.Workshop;

/// <summary>The three ways to make a tone.</summary>
internal static partial class Synth
{
    private const int MostHarmonics = 24;

    private static void Strike(
        Sheet sheet, int first, SoundPart part, SoundMaterial material, double hz, double gain, ref Dice dice, bool isAlive)
    {
        // A hard mallet touches for a shorter time and wakes higher modes.
        var cut = 1000 * Math.Pow(25, part.Hard);
        // In seconds, Hard 0 gives 0.35 / 1000 = 0.35 ms; Hard 0.5 gives 0.07 ms, which is raised
        // to 0.15 ms.
        var touch = (int)(Rate * Math.Clamp(0.35 / cut, 0.00015, 0.002)) + 1;
        var wobbles = sheet.WholeTurns(part.Wobble?[0] ?? 1);
        if (material.Tap > 0)
        {
            // The touch itself: a few ms of noise, which tell the ear what it was.
            var tap = new SoundPart { Noise = [Math.Min(cut, 5000)], Wide = 1.8, Attack = 0.0005, Length = 0.001, Fade = 0.006 };
            // The tap's Length must stay above 0, or Hiss would take it for endless on a ring.
            Hiss(sheet, first, tap, gain * material.Tap, ref dice);
        }

        // Dividing by the sum makes the levels of the modes relative: adding a mode shares out the
        // gain rather than raising it.
        var sum = material.Modes.Sum(mode => mode[1]);
        foreach (var mode in material.Modes)
        {
            var frequency = hz * mode[0] * (isAlive ? 1 + (0.004 * dice.Around()) : 1);
            var over = frequency / cut;
            // A mode right at the cut is halved, and one at twice the cut keeps a fifth.
            var level = mode[1] / sum * gain / (1 + (over * over)) * (isAlive ? Pitch.Gain(2.5 * dice.Around()) : 1);
            // Both draws of chance come before this test, so a skipped mode doesn't shift the
            // chance of the modes after it.
            if (frequency > 15000 || level < 1e-5)
            {
                continue;
            }

            // With Damp 0.5, a note an octave above the material's own rings 0.71 times as long.
            var seconds = mode[2] * part.Ring * Math.Pow(Pitch.Hz(material.At) / hz, material.Damp);
            // The extra 15 percent carries the decay from -60 to -69 dB before the tone ends.
            var length = sheet.Fit(first, (int)(seconds * 1.15 * Rate));
            // The factor for one sample: e to the -6.9078 is 0.001, so after the given seconds the
            // level has fallen by 60 dB.
            var shrink = Math.Exp(-6.9078 / (seconds * Rate));
            // A point that turns and shrinks with each sample; y is the sine and starts at 0. The
            // turn itself is set at index 0, before its first use.
            var (x, y, turnCos, turnSin) = (1.0, 0.0, 0.0, 0.0);
            for (var index = 0; index < length; index++)
            {
                if (index % Stride == 0)
                {
                    var time = (double)index / Rate;
                    var bend = material.Bend == 0 ? 1 : Pitch.Up(material.Bend * Math.Exp(-time * 40));
                    var now = Math.Min(frequency * Slide(part, time, seconds, wobbles) * bend, 20000);
                    (turnSin, turnCos) = Math.SinCos(2 * Math.PI * now / Rate);
                    (turnSin, turnCos) = (turnSin * shrink, turnCos * shrink);
                }

                var value = y * level;
                value *= index < touch ? 0.5 - (0.5 * Math.Cos(Math.PI * index / touch)) : 1;
                // Fades the last 480 samples, as Fit may end the tone at the end of the sheet
                // while it still rings.
                value *= Math.Min(1, (length - index) / 480.0);
                sheet.Add(first + index, value);
                (x, y) = ((x * turnCos) - (y * turnSin), (x * turnSin) + (y * turnCos));
            }
        }
    }

    private static void Blow(Sheet sheet, int first, SoundPart part, SoundMaterial material, double hz, double gain)
    {
        var isEndless = sheet.IsRing && part.Length == 0;
        var whole = isEndless ? (double)sheet.Samples.Length / Rate : part.Attack + part.Length + part.Fade;
        var length = isEndless ? sheet.Samples.Length : sheet.Fit(first, (int)(whole * Rate));
        var wobbles = sheet.WholeTurns(part.Wobble?[0] ?? 1);
        var trembles = sheet.WholeTurns(part.Tremble?[0] ?? 1);
        // An endless tone must come round to the phase it began with, so its pitch is nudged until
        // whole waves fit.
        var fit = isEndless ? FitWaves(part, hz, whole, wobbles, length) : 1;
        Span<double> levels = stackalloc double[MostHarmonics + 1];
        var (phase, turn, top) = (0.0, 0.0, 1);
        for (var index = 0; index < length; index++)
        {
            var time = (double)index / Rate;
            var breath = isEndless ? 1 : Breath(part, time);
            if (index % Stride == 0)
            {
                var bend = material.Bend != 0 && !isEndless ? Pitch.Up(material.Bend * Math.Exp(-time * 35)) : 1;
                var frequency = hz * fit * Slide(part, time, whole, wobbles) * bend;
                turn = 2 * Math.PI * frequency / Rate;
                // Harmonics stop near 14000 Hz: a tone of 1000 Hz gets 14, one of 440 Hz the full
                // 24.
                top = Math.Clamp((int)(14000 / frequency), 1, MostHarmonics);
                // Less breath sounds duller: with Bright at 3000 the cut moves from 750 to 3000
                // Hz. It stays above the fundamental, so that high notes keep their body. Tremble
                // is applied later and leaves the cut alone.
                var cut = Math.Max(frequency * 1.2, material.Bright * (0.25 + (0.75 * breath)));
                for (var harmonic = 1; harmonic <= top; harmonic++)
                {
                    var even = harmonic % 2 == 0 ? material.Even : 1;
                    levels[harmonic] = gain * 0.5 * Math.Pow(harmonic, -material.Slope) * even / (1 + Math.Pow(harmonic * frequency / cut, 4));
                }
            }

            if (part.Tremble is { } tremble)
            {
                // The cosine starts at 1, so a tremble begins at its quietest: depth 0.4 swings
                // from 0.6 up to 1 and back.
                breath *= 1 - (tremble[1] * (0.5 + (0.5 * Math.Cos(2 * Math.PI * trembles * time))));
            }

            // Each harmonic follows from the two before it.
            var (sin, cos) = Math.SinCos(phase);
            // Uses sin((n+1)p) = 2 cos(p) sin(np) - sin((n-1)p), which saves a sine for each
            // harmonic.
            var (before, now, sum) = (0.0, sin, 0.0);
            for (var harmonic = 1; harmonic <= top; harmonic++)
            {
                sum += levels[harmonic] * now;
                (before, now) = (now, (2 * cos * now) - before);
            }

            sheet.Add(first + index, sum * breath);
            phase += turn;
        }
    }

    /// <summary>The factor with which a whole number of waves fits into a ring.</summary>
    private static double FitWaves(SoundPart part, double hz, double whole, double wobbles, int length)
    {
        // Must step and slide just as Blow does, or the count won't match what is played. For
        // example, 200.6 waves round to 201, a factor of about 1.002.
        var waves = 0.0;
        for (var index = 0; index < length; index += Stride)
        {
            waves += hz * Slide(part, (double)index / Rate, whole, wobbles) * Math.Min(Stride, length - index) / Rate;
        }

        return Math.Round(waves) / waves;
    }

    private static void Hiss(Sheet sheet, int first, SoundPart part, double gain, ref Dice dice)
    {
        var isEndless = sheet.IsRing && part.Length == 0;
        var length = isEndless ? sheet.Samples.Length : sheet.Fit(first, (int)((part.Attack + part.Length + part.Fade) * Rate));
        var wobbles = sheet.WholeTurns(part.Wobble?[0] ?? 1);
        var trembles = sheet.WholeTurns(part.Tremble?[0] ?? 1);
        var (from, to) = (part.Noise![0], part.Noise[^1]);
        // The width of the band as a share of its middle: one octave gives 1.414 - 0.707 = 0.707.
        var damp = Math.Pow(2, part.Wide / 2) - Math.Pow(2, -part.Wide / 2);
        // Drawn beforehand, so that both turns around a ring filter the same noise and the second
        // starts from the state that its own end leaves behind.
        var white = new double[length];
        foreach (ref var sample in white.AsSpan())
        {
            sample = dice.Around();
        }

        var (one, two, even) = (new SoundFilters.Band(), new SoundFilters.Band(), 1.0);

        // The first turn around a ring only sets the filter swinging.
        for (var turn = isEndless ? 0 : 1; turn < 2; turn++)
        {
            for (var index = 0; index < length; index++)
            {
                var time = (double)index / Rate;
                if (index % Stride == 0)
                {
                    // Glides by equal ratios: from 200 to 800 Hz it is at 400 halfway. A single
                    // value stays where it is.
                    var frequency = from * Math.Pow(to / from, (double)index / length);
                    frequency *= part.Wobble is { } wobble ? Pitch.Up(wobble[1] * Math.Sin(2 * Math.PI * wobbles * time)) : 1;
                    frequency = Math.Min(frequency, 16000);
                    one.Set(frequency, damp);
                    two.Set(frequency, damp);

                    // As loud wherever the band lies.
                    even = 0.55 / Math.Sqrt(Math.Max(frequency * damp, 20) / 24000);
                }

                // Noise power grows with the width of the band, so a band four times as wide gets
                // half the factor. The filters must run in the first turn too, hence before the
                // skip.
                var value = two.Next(one.Next(white[index])) * even * gain;
                if (turn == 0)
                {
                    continue;
                }

                value *= isEndless ? 1 : Breath(part, time);
                value *= part.Tremble is { } tremble ? 1 - (tremble[1] * (0.5 + (0.5 * Math.Cos(2 * Math.PI * trembles * time)))) : 1;
                sheet.Add(first + index, value);
            }
        }
    }
}
