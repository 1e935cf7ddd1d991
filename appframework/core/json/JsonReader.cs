using System.Reflection;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace Orvane.Core;

/// <summary>Reads what <see cref="JsonWriter"/> writes, and JSON of others: names match in any letter case.</summary>
internal static class JsonReader
{
    private static readonly JsonSerializerOptions Options = new()
    {
        IncludeFields = true,
        PropertyNameCaseInsensitive = true,
        AllowTrailingCommas = true,
        ReadCommentHandling = JsonCommentHandling.Skip,
        Converters = { new JsonStringEnumConverter(), new CharConverter(), new SingleConverter(), new DoubleConverter() },
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { UseMarks } },
    };

    public static T? Read<T>(string json) => System.Text.Json.JsonSerializer.Deserialize<T>(json, Options);

    public static object? Read(string json, Type type) => System.Text.Json.JsonSerializer.Deserialize(json, type, Options);

    private static void UseMarks(JsonTypeInfo type)
    {
        for (var i = type.Properties.Count - 1; i >= 0; i--)
        {
            var property = type.Properties[i];
            if (property.AttributeProvider is not MemberInfo member)
            {
                continue;
            }

            if (JsonMembers.IsIgnored(member))
            {
                type.Properties.RemoveAt(i);
            }
            else
            {
                property.Name = JsonMembers.NameOf(member);
            }
        }

        if (type is { Kind: JsonTypeInfoKind.Object, CreateObject: null, Type: { IsAbstract: false, IsValueType: false } })
        {
            type.CreateObject = () => Activator.CreateInstance(type.Type, nonPublic: true)!;
        }
    }

    /// <summary>A single character is written as its code.</summary>
    private sealed class CharConverter : JsonConverter<char>
    {
        public override char Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            if (reader.TokenType == JsonTokenType.Number)
            {
                return (char)reader.GetUInt16();
            }

            return reader.GetString() is [var letter] ? letter : throw new JsonException("A single character is expected.");
        }

        public override void Write(Utf8JsonWriter writer, char value, JsonSerializerOptions options) => writer.WriteNumberValue(value);
    }

    /// <summary>What has no form in JSON was written as null.</summary>
    private sealed class SingleConverter : JsonConverter<float>
    {
        public override float Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            reader.TokenType == JsonTokenType.Null ? float.NaN : reader.GetSingle();

        public override void Write(Utf8JsonWriter writer, float value, JsonSerializerOptions options) => writer.WriteNumberValue(value);
    }

    private sealed class DoubleConverter : JsonConverter<double>
    {
        public override double Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            reader.TokenType == JsonTokenType.Null ? double.NaN : reader.GetDouble();

        public override void Write(Utf8JsonWriter writer, double value, JsonSerializerOptions options) => writer.WriteNumberValue(value);
    }
}
