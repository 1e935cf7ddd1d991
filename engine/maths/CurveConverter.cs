/*
 * Reads and writes a curve in its two JSON forms, handing the numbers to the serializer with the
 * caller's options so that its settings for floats apply here too.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Zell.Engine.Maths;

internal sealed class CurveConverter : JsonConverter<Curve>
{
    public override Curve Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        if (reader.TokenType != JsonTokenType.StartArray)
        {
            return Curve.Constant(JsonSerializer.Deserialize<float>(ref reader, options));
        }

        var keys = JsonSerializer.Deserialize<float[][]>(ref reader, options)!;
        // The pattern also turns away a null key, which the serializer lets through.
        if (!Array.TrueForAll(keys, key => key is { Length: 4 }))
        {
            throw new JsonException("A curve is a number or a list of [time, value, inTangent, outTangent].");
        }

        try
        {
            // The constructor checks for an empty list and falling times; its exception is passed
            // on as a JSON error.
            return new Curve([.. keys.Select(key => new Keyframe(key[0], key[1], key[2], key[3]))]);
        }
        catch (ArgumentException exception)
        {
            throw new JsonException(exception.Message, exception);
        }
    }

    public override void Write(Utf8JsonWriter writer, Curve value, JsonSerializerOptions options)
    {
        // Only a key equal to what Curve.Constant builds may shrink to a number; a single key at
        // time 2 stays a list, or its time would be lost.
        if (value.Keys is [{ Time: 0, InTangent: 0, OutTangent: 0 } only])
        {
            JsonSerializer.Serialize(writer, only.Value, options);
        }
        else
        {
            float[][] keys = [.. value.Keys.Select(key => new[] { key.Time, key.Value, key.InTangent, key.OutTangent })];
            JsonSerializer.Serialize(writer, keys, options);
        }
    }
}
