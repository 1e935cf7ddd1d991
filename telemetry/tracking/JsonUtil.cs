/*
 * Writes an event's number, its values and the names of the values to be filled in as one compact
 * JSON object. OfPlayer and OfInstallation put placeholders before the values and let Fill name
 * them; CreateEventJson then writes both lists through WriteArrayToJson, which hands each element
 * to Write. Write picks the form by the value's runtime type. Numbers use the invariant culture,
 * so a decimal comma can't break the JSON.
 */
using System.Globalization;
using System.Text;

namespace Zell.Clankers.Tracking;

/// <summary>Writes events in the one form that the tracking module takes: a line of JSON without any blank.</summary>
public static class JsonUtil
{
    private const string CoreUserId = "coreUserId";
    private const string InstallId = "installId";

    private static readonly CultureInfo Culture = CultureInfo.InvariantCulture;

    /// <param name="id">The event's number.</param>
    /// <param name="parameters">What it tells.</param>
    /// <param name="autoCompleteTypes">For each of them the name of the value that the tracking module puts there, or none.</param>
    public static string CreateEventJson(int id, object?[] parameters, string?[] autoCompleteTypes)
    {
        // Both lists are matched by place, so they need the same length; Fill is given the number
        // of values plus that of the placeholders.
        var text = new StringBuilder("{\"ver\":2,\"id\":").Append(id.ToString(Culture)).Append(",\"params\":");
        WriteArrayToJson(parameters, text);
        text.Append(",\"fill\":");
        WriteArrayToJson(autoCompleteTypes, text);
        return text.Append('}').ToString();
    }

    /// <summary>
    /// Also takes the string array of names, because arrays of reference types convert to object
    /// arrays; that works as long as this method only reads.
    /// </summary>
    public static void WriteArrayToJson(object?[] values, StringBuilder builder)
    {
        builder.Append('[');
        for (var i = 0; i < values.Length; i++)
        {
            if (i > 0)
            {
                builder.Append(',');
            }

            Write(values[i], builder);
        }

        builder.Append(']');
    }

    /// <summary>An event of a player, whose number the tracking module knows.</summary>
    internal static string OfPlayer(int id, params object?[] values) => CreateEventJson(id, [0, .. values], Fill(values.Length + 1, CoreUserId));

    /// <summary>An event that also says on which machine it was.</summary>
    internal static string OfInstallation(int id, params object?[] values) =>
        CreateEventJson(id, [0, "", .. values], Fill(values.Length + 2, CoreUserId, InstallId));

    private static string?[] Fill(int length, params ReadOnlySpan<string?> first)
    {
        // Places after the given names stay null, which means that the event's own value counts.
        // Three values of an installation event give length 5: coreUserId, installId and three
        // nulls. A length below the number of names would throw in CopyTo.
        var fill = new string?[length];
        first.CopyTo(fill);
        return fill;
    }

    private static void Write(object? value, StringBuilder builder)
    {
        // Numbers and flags need cases of their own to stay unquoted. A type without one, such as
        // an enum, ends up as quoted text.
        switch (value)
        {
            case null:
                builder.Append("null");
                break;
            case int number:
                builder.Append(number.ToString(Culture));
                break;
            case long number:
                builder.Append(number.ToString(Culture));
                break;
            // The float widens to a double first, so 0.1f is written as 0.100000001490116.
            case float number:
                WriteDouble(number, builder);
                break;
            case double number:
                WriteDouble(number, builder);
                break;
            case bool flag:
                builder.Append(flag ? "true" : "false");
                break;
            default:
                WriteEscapedString(value as string ?? value.ToString(), builder);
                break;
        }
    }

    private static void WriteDouble(double value, StringBuilder builder)
    {
        if (!double.IsFinite(value))
        {
            builder.Append("null");   // JSON has no such numbers
            return;
        }

        var text = value.ToString("G15", Culture);
        builder.Append(text);
        // Keeps a whole number recognizable as a fraction type: 30 becomes 30.0, while 1E+20 stays
        // as it is.
        if (text.AsSpan().IndexOfAny('.', 'E') < 0)
        {
            builder.Append(".0");
        }
    }

    private static void WriteEscapedString(string? value, StringBuilder builder)
    {
        // Reached when a value's ToString returns null; a null value itself is handled in Write.
        if (value is null)
        {
            builder.Append("null");
            return;
        }

        builder.Append('"');
        foreach (var letter in value)
        {
            _ = letter switch
            {
                '\b' => builder.Append(@"\b"),
                '\t' => builder.Append(@"\t"),
                '\n' => builder.Append(@"\n"),
                '\f' => builder.Append(@"\f"),
                '\r' => builder.Append(@"\r"),
                '"' or '\\' => builder.Append('\\').Append(letter),
                < ' ' or > '~' => builder.Append(@"\u").Append(((int)letter).ToString("X4", Culture)),
                _ => builder.Append(letter),
            };
        }

        builder.Append('"');
    }
}
