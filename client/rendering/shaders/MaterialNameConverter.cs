/*
 * Stores a material in JSON as its shader's name. Reading looks that name up in Materials and
 * hands out the first match, the shared instance itself, so a change to it shows wherever it is
 * used.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Zell.Clankers.Rendering;

/// <summary>Content says which surface a thing has by name.</summary>
internal sealed class MaterialNameConverter : JsonConverter<Material>
{
    public override Material Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        var name = reader.GetString() ?? "";
        return Materials.Find(name) ?? throw new JsonException($"There is no material '{name}'.");
    }

    public override void Write(Utf8JsonWriter writer, Material value, JsonSerializerOptions options) =>
        writer.WriteStringValue(value.Shader);
}
