using System.Globalization;
using System.Text;

namespace Zell.Clankers.Simulation;

/// <summary>What a player may be called. Others see the name and logs carry it, and it comes from outside.</summary>
public static class PlayerName
{
    /// <summary>Of everybody who doesn't say how he is called.</summary>
    public const string Usual = "Player";

    /// <summary>In UTF-16 units.</summary>
    public const int MaxLength = 31;

    public const int MaxBytes = 62;

    /// <summary>Letters by their kind, but nobody sees them.</summary>
    private const string Fillers = "\u115F\u1160\u2800\u3164\uFFA0";

    /// <summary>
    /// The name as a short line, without anything that is invisible, turns the direction of writing or breaks the line. Nothing may be
    /// left of it.
    /// </summary>
    public static string Clean(string? name)
    {
        var clean = new StringBuilder();
        var bytes = 0;
        foreach (var sign in (name ?? "").EnumerateRunes())
        {
            var kept = Rune.GetUnicodeCategory(sign) == UnicodeCategory.SpaceSeparator ? new Rune(' ') : sign;
            if (!IsSeen(kept) || (kept.Value == ' ' && (clean.Length == 0 || clean[^1] == ' ')))
            {
                continue;
            }

            bytes += kept.Utf8SequenceLength;
            if (clean.Length + kept.Utf16SequenceLength > MaxLength || bytes > MaxBytes)
            {
                break;
            }

            clean.Append(kept.ToString());
        }

        return clean.ToString().TrimEnd(' ');
    }

    private static bool IsSeen(Rune sign) => sign != Rune.ReplacementChar
        && !Fillers.Contains(sign.ToString(), StringComparison.Ordinal)
        && Rune.GetUnicodeCategory(sign) is not (UnicodeCategory.Control or UnicodeCategory.Format or UnicodeCategory.LineSeparator
            or UnicodeCategory.ParagraphSeparator or UnicodeCategory.PrivateUse or UnicodeCategory.OtherNotAssigned or UnicodeCategory.Surrogate);
}
