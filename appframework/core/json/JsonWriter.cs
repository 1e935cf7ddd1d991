using System.Collections;
using System.Globalization;
using System.Text;

namespace Orvane.Core;

/// <summary>Writes compact JSON. Stored files and services rely on its exact text.</summary>
internal readonly struct JsonWriter(StringBuilder text)
{
    public void Write(object? value)
    {
        switch (value)
        {
            case null:
            // These have no form in JSON.
            case float.NaN or float.PositiveInfinity or float.NegativeInfinity:
            case double.NaN or double.PositiveInfinity or double.NegativeInfinity:
                text.Append("null");
                break;
            case string word:
                WriteText(word);
                break;
            case bool flag:
                text.Append(flag ? "true" : "false");
                break;
            case char letter:
                text.Append((int)letter);
                break;
            case Enum:
                text.Append('"').Append(value).Append('"');
                break;
            case DateTime or DateTimeOffset:
                text.Append('"').Append(((IFormattable)value).ToString("O", CultureInfo.InvariantCulture)).Append('"');
                break;
            case TimeSpan or Guid or Uri:
                WriteText(value.ToString()!);
                break;
            case sbyte or byte or short or ushort or int or uint or long or ulong or float or double or decimal:
                text.Append(((IFormattable)value).ToString(null, CultureInfo.InvariantCulture));
                break;
            case IDictionary map:
                WriteMap(map);
                break;
            case IEnumerable list:
                WriteList(list);
                break;
            default:
                WriteObject(value);
                break;
        }
    }

    private void WriteText(string value)
    {
        text.Append('"');
        foreach (var letter in value)
        {
            _ = letter switch
            {
                '"' => text.Append("\\\""),
                '\\' => text.Append("\\\\"),
                '\n' => text.Append("\\n"),
                '\r' => text.Append("\\r"),
                '\t' => text.Append("\\t"),
                '\b' => text.Append("\\b"),
                '\f' => text.Append("\\f"),
                < ' ' => text.Append("\\u").Append(((int)letter).ToString("X4", CultureInfo.InvariantCulture)),
                _ => text.Append(letter),
            };
        }

        text.Append('"');
    }

    private void WriteList(IEnumerable list)
    {
        text.Append('[');
        var separator = "";
        foreach (var item in list)
        {
            text.Append(separator);
            Write(item);
            separator = ",";
        }

        text.Append(']');
    }

    /// <summary>Only texts can be keys; a map with others comes out empty.</summary>
    private void WriteMap(IDictionary map)
    {
        text.Append('{');
        var separator = "";
        foreach (DictionaryEntry entry in map)
        {
            if (entry.Key is string key)
            {
                text.Append(separator);
                WriteEntry(key, entry.Value);
                separator = ",";
            }
        }

        text.Append('}');
    }

    private void WriteObject(object owner)
    {
        text.Append('{');
        var separator = "";
        foreach (var member in JsonMembers.Of(owner.GetType()))
        {
            if (member.Read(owner) is { } value)
            {
                text.Append(separator);
                WriteEntry(member.Name, value);
                separator = ",";
            }
        }

        text.Append('}');
    }

    private void WriteEntry(string key, object? value)
    {
        WriteText(key);
        text.Append(':');
        Write(value);
    }
}
