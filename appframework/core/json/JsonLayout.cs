using System.Text;

namespace Orvane.Core;

/// <summary>Lays compact JSON out for people: a line for each entry, four spaces for each level.</summary>
internal static class JsonLayout
{
    public static string Of(string compact)
    {
        var text = new StringBuilder(compact.Length * 2);
        var depth = 0;
        var isInText = false;
        for (var i = 0; i < compact.Length; i++)
        {
            var letter = compact[i];
            if (isInText)
            {
                text.Append(letter);
                if (letter == '\\')
                {
                    text.Append(compact[++i]);
                }

                isInText = letter != '"';
                continue;
            }

            switch (letter)
            {
                case '{' or '[':
                    BreakLine(text.Append(letter), ++depth);
                    break;
                case '}' or ']':
                    BreakLine(text, --depth).Append(letter);
                    break;
                case ',':
                    BreakLine(text.Append(letter), depth);
                    break;
                case ':':
                    text.Append(": ");
                    break;
                default:
                    text.Append(letter);
                    isInText = letter == '"';
                    break;
            }
        }

        return text.ToString();
    }

    private static StringBuilder BreakLine(StringBuilder text, int depth) => text.Append('\n').Append(' ', depth * 4);
}
