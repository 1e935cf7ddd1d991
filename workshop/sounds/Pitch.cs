using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Zell.Clankers.Workshop;

/// <summary>Notes, intervals and decibels as numbers.</summary>
internal static class Pitch
{
    /// <summary>"A4" is 440; a plain number is in Hz.</summary>
    /// <exception cref="InvalidDataException">There is no such note.</exception>
    internal static double Hz(string note) => note switch
    {
        [>= '0' and <= '9', ..] when double.TryParse(note, CultureInfo.InvariantCulture, out var hz) => hz,
        [>= 'A' and <= 'G' and var tone, >= '0' and <= '9' and var octave] => Hz(tone, 0, octave),
        [>= 'A' and <= 'G' and var tone, '#', >= '0' and <= '9' and var octave] => Hz(tone, 1, octave),
        [>= 'A' and <= 'G' and var tone, 'b', >= '0' and <= '9' and var octave] => Hz(tone, -1, octave),
        _ => throw new InvalidDataException($"There is no note '{note}'. Notes are like F4, Bb4 and C#5, or numbers in Hz."),
    };

    /// <summary>The text, if each of its words is a note.</summary>
    [return: NotNullIfNotNull(nameof(notes))]
    internal static string? Check(string? notes)
    {
        Array.ForEach(notes?.Split(' ') ?? [], note => Hz(note));
        return notes;
    }

    internal static double Up(double semitones) => Math.Pow(2, semitones / 12);

    internal static double Gain(double decibels) => Math.Pow(10, decibels / 20);

    private static double Hz(char tone, int sharp, char octave) =>
        440 * Up("C D EF G A B".IndexOf(tone) + sharp - 9 + (12 * (octave - '4')));
}

/// <summary>Chance that is the same at every build: the same recipe gives the same sound.</summary>
internal struct Dice(string name, int variant)
{
    private uint state = Seed(name, variant);

    internal double Next()
    {
        state ^= state << 13;
        state ^= state >> 17;
        state ^= state << 5;
        return state / 4294967296.0;
    }

    /// <summary>From -1 to 1.</summary>
    internal double Around() => (Next() * 2) - 1;

    private static uint Seed(string name, int variant)
    {
        var hash = 2166136261u;
        foreach (var letter in name)
        {
            hash = unchecked((hash ^ letter) * 16777619);
        }

        return (hash ^ unchecked((uint)variant * 2654435761)) | 1;
    }
}
