using System.Text;

namespace Orvane.Core;

/// <summary>The program's JSON, for files and services alike.</summary>
public static class JsonSerializer
{
    /// <param name="item">What to write: its public fields, without those that are null.</param>
    /// <param name="format">Whether the text is laid out for people.</param>
    public static string Serialize(object? item, bool format = false)
    {
        var text = new StringBuilder();
        new JsonWriter(text).Write(item);
        return format ? JsonLayout.Of(text.ToString()) : text.ToString();
    }

    /// <summary>Builds a value from its text. Fields are found by name, in any letter case.</summary>
    public static T? Deserialize<T>(string json) => JsonReader.Read<T>(json);

    public static object? Deserialize(string json, Type type) => JsonReader.Read(json, type);
}
