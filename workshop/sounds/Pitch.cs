using System.Globalization;

namespace Zell.Clankers.Workshop;

/// <summary>Notes, intervals and decibels as numbers.</summary>
internal static class Pitch
{
    /// <summary>"A4" is 440; a plain number is in Hz.</summary>
    internal static double Hz(string note)
    {
        if (char.IsDigit(note[0]))
        {
            return double.Parse(note, CultureInfo.InvariantCulture);
        }

        var semitone = "C D EF G A B".IndexOf(note[0]) + (note[1] == '#' ? 1 : note[1] == 'b' ? -1 : 0);
        return 440 * Up(semitone - 9 + (12 * (note[^1] - '4')));
    }

    internal static double Up(double semitones) => Math.Pow(2, semitones / 12);

    internal static double Gain(double decibels) => Math.Pow(10, decibels / 20);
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
