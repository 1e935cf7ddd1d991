/*
 * Holds the one set of JSON options with which BakedText both writes and reads component values,
 * so that the two directions agree. Fields count as members, NaN and the infinities may stand as
 * names, and a member that the type lacks makes reading fail. Entities go through EntityConverter,
 * which relies on BakedText having renamed them to plain numbers before writing.
 */
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using Zell.Engine.Maths;

namespace Zell.Engine.Entities;

/// <summary>How component values stand in baked text.</summary>
internal static class BakedJson
{
    internal static readonly JsonSerializerOptions Options = CreateOptions();

    private static JsonSerializerOptions CreateOptions()
    {
        var options = new JsonSerializerOptions
        {
            IncludeFields = true,
            NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
            UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
            TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { LeaveOutComputed } },
            Converters = { new EntityConverter(), new JsonStringEnumConverter() },
        };
        foreach (var converter in MathsJson.Converters)
        {
            options.Converters.Add(converter);
        }

        return options;
    }

    /// <summary>Keeps out what a type computes from its other members, since it could not be read back.</summary>
    private static void LeaveOutComputed(JsonTypeInfo type)
    {
        // Goes backwards because RemoveAt shifts the later entries down.
        for (var index = type.Properties.Count - 1; index >= 0; index--)
        {
            // A property without a setter stays if a constructor parameter fills it: a get-only X
            // is kept beside a constructor that takes x, and dropped otherwise.
            if (type.Properties[index] is { Set: null, AssociatedParameter: null })
            {
                type.Properties.RemoveAt(index);
            }
        }
    }

    /// <summary>An entity is its number in the text; none is null.</summary>
    private sealed class EntityConverter : JsonConverter<Entity>
    {
        public override bool HandleNull => true;

        public override Entity Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            reader.TokenType == JsonTokenType.Null ? Entity.Null : BakedText.Numbered(reader.GetInt32());

        public override void Write(Utf8JsonWriter writer, Entity value, JsonSerializerOptions options)
        {
            if (value.IsNull)
            {
                writer.WriteNullValue();
            }
            else
            {
                // The index is enough, because Numbered puts back the constant 1 as the other
                // part.
                writer.WriteNumberValue(value.Index);
            }
        }
    }
}
