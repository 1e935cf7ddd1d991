using System.Globalization;

namespace Zell.Engine.Canvas;

/// <summary>A length that depends on the screen.</summary>
/// <remarks>
/// Lengths are sums such as <c>R-304</c> or <c>.5W-16</c>, or the <c>min(...)</c> or <c>max(...)</c> of two. The letters are the left
/// side, the middle and the right side (L, C, R), the height of the middle and the foot (M, B), all without the margin and cut-outs of the screen,
/// and the width between the sides (W); X and Y are the whole width and height.
/// </remarks>
public sealed class PlaceFormula
{
    private readonly List<(float Factor, char Letter)> terms = [];
    private readonly List<PlaceFormula> choices = [];
    private bool takesGreater;

    /// <exception cref="FormatException">These are not four lengths.</exception>
    public static PlaceFormula[] ParseFour(string text)
    {
        var lengths = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        return lengths.Length == 4
            ? Array.ConvertAll(lengths, Parse)
            : throw new FormatException($"'{text}' should be four lengths: x, y, width and height.");
    }

    public float In(in ScreenFrame frame)
    {
        var sum = 0f;
        foreach (var (factor, letter) in terms)
        {
            sum += factor * letter switch
            {
                'L' => frame.Left,
                'C' => frame.Width / 2,
                'R' => frame.Right,
                'M' => frame.Height / 2,
                'B' => frame.Bottom,
                'W' => frame.Right - frame.Left,
                'X' => frame.Width,
                'Y' => frame.Height,
                _ => 1,
            };
        }

        for (var i = 0; i < choices.Count; i += 2)
        {
            var (one, other) = (choices[i].In(frame), choices[i + 1].In(frame));
            sum += takesGreater ? MathF.Max(one, other) : MathF.Min(one, other);
        }

        return sum;
    }

    /// <exception cref="FormatException">This is no length.</exception>
    public static PlaceFormula Parse(string text)
    {
        var formula = new PlaceFormula();
        if (text.StartsWith("min(", StringComparison.Ordinal) || text.StartsWith("max(", StringComparison.Ordinal))
        {
            var parts = text.EndsWith(')') ? SplitOutside(text[4..^1]) : [];
            formula.takesGreater = text[1] == 'a';
            formula.choices.AddRange(parts.Count == 2 ? parts.Select(Parse) : throw Mistake(text));
            return formula;
        }

        for (var start = 0; start < text.Length;)
        {
            var end = start + 1;
            while (end < text.Length && text[end] is not ('+' or '-'))
            {
                end++;
            }

            formula.terms.Add(ParseTerm(text[start..end]));
            start = end;
        }

        return formula;
    }

    private static (float Factor, char Letter) ParseTerm(string term)
    {
        var letter = "LCRMBWXY".Contains(term[^1]) ? term[^1] : '1';
        var number = letter == '1' ? term : term[..^1];
        return number switch
        {
            "" or "+" => (1, letter),
            "-" => (-1, letter),
            _ when float.TryParse(number, NumberStyles.Float, CultureInfo.InvariantCulture, out var factor) => (factor, letter),
            _ => throw Mistake(term),
        };
    }

    /// <summary>Cuts at the commas that are in no brackets.</summary>
    private static List<string> SplitOutside(string text)
    {
        var (parts, depth, start) = (new List<string>(), 0, 0);
        for (var i = 0; i < text.Length; i++)
        {
            depth += text[i] switch { '(' => 1, ')' => -1, _ => 0 };
            if (text[i] == ',' && depth == 0)
            {
                parts.Add(text[start..i]);
                start = i + 1;
            }
        }

        parts.Add(text[start..]);
        return parts;
    }

    private static FormatException Mistake(string text) => new($"'{text}' is no length.");
}
