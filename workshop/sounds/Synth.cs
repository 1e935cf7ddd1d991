/*
 * Renders one variant of a recipe into floats; bringing them to their loudness is left to others.
 * Render lets AddRepeated place every repetition of each part, and Play hands each to the maker of
 * its tone, which adds into one shared buffer through a Sheet. Echo and high-pass then work on the
 * whole. One dice goes by ref through all of it, so an extra draw anywhere changes the chance in
 * what follows.
 */
using Zell.Engine.Sound;

namespace Zell.Clankers.Workshop;

/// <summary>
/// Turns recipes into samples. A loop is written around a ring: what rings past the end goes on at the start, so the seam is no place
/// at all.
/// </summary>
internal static partial class Synth
{
    internal const int Rate = Mixer.Rate;

    /// <summary>Samples between two looks at pitch and breath.</summary>
    private const int Stride = 32;

    /// <summary>
    /// The room for a sound that plays once; Fit cuts off what would ring beyond it.
    /// </summary>
    private const int LongestSeconds = 12;

    internal static float[] Render(string name, SoundRecipe recipe, int variant)
    {
        var dice = new Dice(name, variant);
        var isRing = recipe.Loop > 0;
        // Rise tunes by the ratio to its first note, so variant 0 stays as written, and it needs a
        // note for each variant. Otherwise chance detunes, but only if there are several variants.
        var tune = recipe.Rise?.Split(' ') is { } notes ? Pitch.Hz(notes[variant]) / Pitch.Hz(notes[0])
            : recipe.Variants > 1 ? Pitch.Up(dice.Around() * recipe.Vary) : 1;
        var buffer = new float[isRing ? (int)(recipe.Loop * Rate) : LongestSeconds * Rate];
        foreach (var part in recipe.Parts)
        {
            AddRepeated(new Sheet(buffer, isRing), part, tune, ref dice, recipe.Variants > 1);
        }

        if (recipe.Room > 0)
        {
            SoundFilters.Echo(buffer, recipe.Room, isRing);
        }

        SoundFilters.HighPass(buffer, 35, isRing);
        // Trimmed last, so that the tail of the echo counts as sound. A ring must keep its length,
        // or its end would no longer meet its start.
        return isRing ? buffer : SoundFilters.Trim(buffer);
    }

    /// <summary>Plays one part once.</summary>
    internal static void Play(Sheet sheet, SoundPart part, double start, double hz, double gain, ref Dice dice, bool isAlive)
    {
        // The start must not be negative, as Add would then write before the buffer.
        var first = (int)(start * Rate);
        if (part.Struck is not null)
        {
            Strike(sheet, first, part, part.Struck, hz, gain, ref dice, isAlive);
        }
        else if (part.Blown is { } material)
        {
            for (var player = 0; player < material.Players; player++)
            {
                // Each further player is 0.4 percent sharper, and all share the gain: three play
                // at 1, 1.004 and 1.008 times the pitch.
                Blow(sheet, first, part, material, hz * (1 + (0.004 * player)), gain / material.Players);
            }
        }
        else if (part.Noise is not null)
        {
            Hiss(sheet, first, part, gain, ref dice);
        }
    }

    private static void AddRepeated(Sheet sheet, SoundPart part, double tune, ref Dice dice, bool isAlive)
    {
        var notes = part.Note.Split(' ');
        var (at, gap) = (part.At, part.Every);
        // The whole row of notes is repeated: "F4 A4" with Times 2 makes four turns, and Step and
        // Swell grow with each of them.
        for (var turn = 0; turn < part.Times * notes.Length; turn++)
        {
            var hz = Pitch.Hz(notes[turn % notes.Length]) * tune * Pitch.Up((part.Step * turn) + (part.Scatter * dice.Around()));
            var gain = Pitch.Gain(part.Gain + (part.Swell * turn) - (9 * part.Loose * dice.Next()));
            // The first turn of a sound that plays once is not shifted, so it begins just at its
            // time.
            var start = Math.Max(0, at + (turn > 0 || sheet.IsRing ? gap * part.Loose * 0.5 * dice.Around() : 0));
            Play(sheet, part, start, hz, gain, ref dice, isAlive);
            // The shift by chance is left out here, so it never adds up. Every 0.2 with Quicken
            // 0.5 starts at 0, 0.2, 0.3 and 0.35.
            at += gap;
            gap *= part.Quicken;
        }
    }

    /// <summary>Where the pitch is after some seconds, as a factor.</summary>
    private static double Slide(SoundPart part, double time, double whole, double wobbles)
    {
        var factor = 1.0;
        if (part.To is not null)
        {
            var way = Math.Min(1, time / (part.In > 0 ? part.In : whole));
            // Measured from the part's first note, so later notes slide by the same interval. An
            // octave up stands at 1.41 halfway.
            factor = Math.Pow(Pitch.Hz(part.To) / Pitch.Hz(part.Note.Split(' ')[0]), way);
        }

        return part.Wobble is { } wobble ? factor * Pitch.Up(wobble[1] * Math.Sin(2 * Math.PI * wobbles * time)) : factor;
    }

    private static double Breath(SoundPart part, double time)
    {
        if (time < part.Attack)
        {
            var rise = Math.Sin(Math.PI / 2 * time / part.Attack);
            return rise * rise;
        }

        // Cubed, the fall is quick at first: halfway through the fade 0.125 is left, about -18 dB.
        var left = 1 - Math.Clamp((time - part.Attack - part.Length) / part.Fade, 0, 1);
        return left * left * left;
    }

    /// <summary>What is written on: a stretch of time, or a ring.</summary>
    internal readonly record struct Sheet(float[] Samples, bool IsRing)
    {
        internal void Add(int place, double value) => Samples[IsRing ? place % Samples.Length : place] += (float)value;

        /// <summary>
        /// On a ring nothing is cut: a tail longer than the ring laps over itself.
        /// </summary>
        internal int Fit(int first, int length) => IsRing ? length : Math.Min(length, Samples.Length - first);

        /// <summary>The nearest rate at which a ring holds whole turns.</summary>
        internal double WholeTurns(double rate) =>
            IsRing ? Math.Max(1, Math.Round(rate * Samples.Length / Rate)) * Rate / Samples.Length : rate;
    }
}
