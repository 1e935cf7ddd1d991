/*
 * Converts vectors and quaternions through one generic converter that treats a value as a row of
 * floats in memory. The order of the fields is thus the order in JSON, and the size of the type
 * sets how many numbers are expected.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Zell.Engine.Maths;

/// <summary>How vectors and rotations stand in JSON: as arrays of their numbers, [x, y, z].</summary>
public static class MathsJson
{
    public static IReadOnlyList<JsonConverter> Converters { get; } =
        [new NumbersConverter<Vector2>(), new NumbersConverter<Vector3>(), new NumbersConverter<Vector4>(), new NumbersConverter<Quaternion>()];

    /// <summary>
    /// T must consist of nothing but floats, since its bytes are read and written as such.
    /// </summary>
    private sealed class NumbersConverter<T> : JsonConverter<T> where T : unmanaged
    {
        public override T Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            var value = default(T);
            // The span lies over the local value itself, so storing a number in it sets a field of
            // the result.
            var numbers = MemoryMarshal.Cast<T, float>(new Span<T>(ref value));
            var count = 0;
            if (reader.TokenType == JsonTokenType.StartArray)
            {
                while (reader.Read() && reader.TokenType != JsonTokenType.EndArray)
                {
                    var number = JsonSerializer.Deserialize<float>(ref reader, options);
                    // Surplus numbers are read and counted but not stored, so four numbers for a
                    // Vector3 reach the check below instead of overrunning the span.
                    if (count < numbers.Length)
                    {
                        numbers[count] = number;
                    }

                    count++;
                }
            }

            // A token that is no array leaves the count at 0 and fails here too.
            return count == numbers.Length ? value : throw new JsonException($"A {type.Name} is an array of {numbers.Length} numbers.");
        }

        public override void Write(Utf8JsonWriter writer, T value, JsonSerializerOptions options)
        {
            writer.WriteStartArray();
            foreach (var number in MemoryMarshal.Cast<T, float>(new ReadOnlySpan<T>(in value)))
            {
                JsonSerializer.Serialize(writer, number, options);
            }

            writer.WriteEndArray();
        }
    }
}
