using System.Globalization;
using System.Text;
using SkiaSharp;

namespace Zell.Engine.Desktop;

/// <summary>A stretch of a line that one face can draw and that runs in one direction.</summary>
internal readonly record struct TextPart(string Text, SKTypeface Face, bool IsFromRight)
{
    /// <summary>The parts of a line from left to right, however it is read.</summary>
    /// <param name="text">The line.</param>
    /// <param name="own">The face that it should have. Letters that it lacks come from another one.</param>
    /// <param name="fonts">Who has those.</param>
    /// <param name="isWaiting">Some letters are still being looked for.</param>
    public static List<TextPart> Split(string text, SKTypeface own, SystemFonts fonts, out bool isWaiting)
    {
        isWaiting = false;
        using var font = new SKFont(own);
        if (font.ContainsGlyphs(text))
        {
            return [new TextPart(text, own, false)];
        }

        var parts = new List<TextPart>();
        var letters = text.EnumerateRunes().ToArray();
        var isLineFromRight = ReadsFromRight(Array.Find(letters, HasDirection)) ?? false;
        var (start, at, last) = (0, 0, default(TextPart));
        for (var i = 0; i < letters.Length; i++)
        {
            var next = new TextPart("", FindFace(letters[i], own, last.Face ?? own, fonts, ref isWaiting), FindDirection(letters, i, isLineFromRight));
            if (at > start && next != last)
            {
                parts.Add(last with { Text = text[start..at] });
                start = at;
            }

            (last, at) = (next, at + letters[i].Utf16SequenceLength);
        }

        parts.Add(last with { Text = text[start..] });
        Order(parts, isLineFromRight);
        return parts;
    }

    /// <summary>Nothing for what goes along with its neighbours, such as blanks.</summary>
    private static bool? ReadsFromRight(Rune letter) => letter.Value switch
    {
        (>= 0x660 and < 0x66A) or (>= 0x6F0 and < 0x6FA) => false,   // numbers run from the left in Arabic and Persian, too
        (>= 0x590 and < 0x900) or (>= 0xFB1D and < 0xFE00) or (>= 0xFE70 and < 0xFF00) or (>= 0x10800 and < 0x11000) or (>= 0x1E800 and < 0x1F000) => true,
        _ => Rune.IsLetterOrDigit(letter) ? false : null,
    };

    private static bool HasDirection(Rune letter) => ReadsFromRight(letter) is not null;

    /// <summary>What stands between two directions runs as the whole line does.</summary>
    private static bool FindDirection(Rune[] letters, int at, bool ofLine)
    {
        var before = ReadsFromRight(Array.FindLast(letters[..(at + 1)], HasDirection));
        return before == ReadsFromRight(Array.Find(letters[at..], HasDirection)) ? before ?? ofLine : ofLine;
    }

    private static SKTypeface FindFace(Rune letter, SKTypeface own, SKTypeface last, SystemFonts fonts, ref bool isWaiting)
    {
        // What changes the sign before it must be in the same face.
        var isMark = Rune.GetUnicodeCategory(letter) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark
            or UnicodeCategory.EnclosingMark or UnicodeCategory.ModifierSymbol;
        if (isMark && SystemFonts.Has(last, letter.Value))
        {
            return last;
        }

        if (SystemFonts.Has(own, letter.Value))
        {
            return own;
        }

        isWaiting |= !fonts.TryFind(letter.Value, out var found);
        return found ?? own;
    }

    /// <summary>Turns about what runs from the right: the whole line, and then again what in it runs from the left; or only what is in it.</summary>
    private static void Order(List<TextPart> parts, bool isLineFromRight)
    {
        if (isLineFromRight)
        {
            parts.Reverse();
        }

        for (var (start, end) = (0, 0); start < parts.Count; start = end)
        {
            for (end = start + 1; end < parts.Count && parts[end].IsFromRight == parts[start].IsFromRight;)
            {
                end++;
            }

            if (parts[start].IsFromRight != isLineFromRight)
            {
                parts.Reverse(start, end - start);
            }
        }
    }
}
