using System.Globalization;
using System.Text;
using System.Text.Json;

namespace Zell.Engine.Content;

/// <summary>
/// A piece of a JSON file that knows where it stands, so that every complaint about it can name file and line. Comments and
/// trailing commas are welcome.
/// </summary>
public sealed class JsonValue
{
    private static readonly JsonReaderOptions Lenient = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    private readonly ReadOnlyMemory<byte> file;
    private readonly int start;
    private int end;
    private string? text;

    private JsonValue(string fileName, ReadOnlyMemory<byte> file, ref Utf8JsonReader reader)
    {
        File = fileName;
        this.file = file;
        start = (int)reader.TokenStartIndex;
        end = (int)reader.BytesConsumed;
        Token = reader.TokenType;
    }

    public string File { get; }

    public int Line => file.Span[..start].Count((byte)'\n') + 1;

    public int Column => start - file.Span[..start].LastIndexOf((byte)'\n');

    public bool IsObject => Token == JsonTokenType.StartObject;

    public bool IsArray => Token == JsonTokenType.StartArray;

    public bool IsText => Token == JsonTokenType.String;

    public bool IsNumber => Token == JsonTokenType.Number;

    public bool IsNull => Token == JsonTokenType.Null;

    /// <summary>The members of an object in the order of the file; none for anything else.</summary>
    public IReadOnlyList<KeyValuePair<string, JsonValue>> Members { get; private set; } = [];

    /// <summary>The items of an array; none for anything else.</summary>
    public IReadOnlyList<JsonValue> Items { get; private set; } = [];

    /// <summary>The text of just this piece.</summary>
    public ReadOnlySpan<byte> Raw => file.Span[start..end];

    private JsonTokenType Token { get; }

    /// <summary>The member of that name; an object without it is faulty.</summary>
    public JsonValue this[string member] => Find(member) ?? throw Error($"'{member}' is missing.");

    /// <exception cref="ContentException">The text is not JSON, or an object has two members of one name.</exception>
    public static JsonValue Parse(ReadOnlyMemory<byte> text, string fileName)
    {
        if (text.Span.StartsWith(Encoding.UTF8.Preamble))
        {
            text = text[Encoding.UTF8.Preamble.Length..];
        }

        var reader = new Utf8JsonReader(text.Span, Lenient);
        try
        {
            reader.Read();
            var value = ReadValue(fileName, text, ref reader);
            reader.Read();
            return value;
        }
        catch (JsonException exception)
        {
            var reason = exception.Message.Split(" LineNumber: ")[0];
            var (line, column) = ((int)(exception.LineNumber ?? 0) + 1, (int)(exception.BytePositionInLine ?? 0) + 1);
            throw new ContentException(fileName, line, column, reason, exception);
        }
    }

    /// <summary>Reads a file; <paramref name="shownAs"/> is its name in messages.</summary>
    public static JsonValue ReadFile(string path, string? shownAs = null)
    {
        try
        {
            return Parse(System.IO.File.ReadAllBytes(path), shownAs ?? path);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            var name = shownAs ?? path;
            throw new ContentException(System.IO.File.Exists(path) ? $"{name} can't be read: {exception.Message}" : $"There is no {name}.", exception);
        }
    }

    /// <summary>The member of that name, or null; a member that says null is there.</summary>
    public JsonValue? Find(string member)
    {
        foreach (var (name, value) in Members)
        {
            if (name == member)
            {
                return value;
            }
        }

        return null;
    }

    public string AsText() => text ?? throw Error("A text is expected.");

    public float AsFloat() => IsNumber ? float.Parse(Raw, CultureInfo.InvariantCulture) : throw Error("A number is expected.");

    public int AsInt() => IsNumber && int.TryParse(Raw, CultureInfo.InvariantCulture, out var number)
        ? number
        : throw Error("A whole number is expected.");

    public bool AsBool() => Token switch
    {
        JsonTokenType.True => true,
        JsonTokenType.False => false,
        _ => throw Error("true or false is expected."),
    };

    /// <summary>The numbers of an array of exactly that length, such as [x, y, z].</summary>
    public float[] AsFloats(int count) => IsArray && Items.Count == count
        ? [.. Items.Select(item => item.AsFloat())]
        : throw Error($"An array of {count} numbers is expected.");

    /// <summary>The items of an array. Who forgets its brackets would lose what stands there.</summary>
    public IReadOnlyList<JsonValue> AsList() => IsArray ? Items : throw Error("A list is expected.");

    /// <summary>What is wrong here, to be thrown.</summary>
    public ContentException Error(string message, Exception? inner = null) => new(File, Line, Column, message, inner);

    public override string ToString() => Encoding.UTF8.GetString(Raw);

    private static JsonValue ReadValue(string fileName, ReadOnlyMemory<byte> file, ref Utf8JsonReader reader)
    {
        var value = new JsonValue(fileName, file, ref reader);
        switch (reader.TokenType)
        {
            case JsonTokenType.String:
                value.text = reader.GetString();
                break;
            case JsonTokenType.StartArray:
                var items = new List<JsonValue>();
                while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
                {
                    items.Add(ReadValue(fileName, file, ref reader));
                }

                value.Items = items;
                break;
            case JsonTokenType.StartObject:
                var members = new List<KeyValuePair<string, JsonValue>>();
                while (reader.Read() && reader.TokenType != JsonTokenType.EndObject)
                {
                    var name = reader.GetString()!;
                    reader.Read();
                    var member = ReadValue(fileName, file, ref reader);
                    if (members.Exists(known => known.Key == name))
                    {
                        throw member.Error($"'{name}' is there twice.");
                    }

                    members.Add(new KeyValuePair<string, JsonValue>(name, member));
                }

                value.Members = members;
                break;
        }

        value.end = (int)reader.BytesConsumed;
        return value;
    }
}
