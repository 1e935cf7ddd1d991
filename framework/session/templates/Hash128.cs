using System.Text.Json;
using System.Text.Json.Serialization;

namespace Zell.Halcyon.Session;

/// <summary>The lasting identity of a template, the same on every machine. The default value says that there is none.</summary>
[JsonConverter(typeof(GuidText))]
public readonly record struct Hash128(uint X, uint Y, uint Z, uint W)
{
    /// <summary>A short number of the identity, by which peers agree on an order without telling each other.</summary>
    public int ShortHash => unchecked((int)((X * 0xB492BF15) + (Y * 0xD37220E3) + (Z * 0x7AA2C2BD) + (W * 0xE16BC89D) + 0x7AA07CD3));

    public override string ToString() => Hash128Utility.ToGuidText(this);

    private sealed class GuidText : JsonConverter<Hash128>
    {
        public override Hash128 Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            Hash128Utility.TryParse(reader.GetString() ?? "", out var hash) ? hash : throw new JsonException("A GUID is expected.");

        public override void Write(Utf8JsonWriter writer, Hash128 value, JsonSerializerOptions options) =>
            writer.WriteStringValue(value.ToString());
    }
}
