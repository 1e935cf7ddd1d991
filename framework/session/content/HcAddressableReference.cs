using System.Text.Json;
using System.Text.Json.Serialization;
using Zell.Engine.Content;

namespace Zell.Halcyon.Session;

/// <summary>Content that an author refers to, by its key or its GUID. The default value refers to nothing.</summary>
[JsonConverter(typeof(AddressableReferenceJson))]
public readonly record struct HcAddressableReference<T>(string? Key) where T : class
{
    public bool IsValid => !string.IsNullOrEmpty(Key);

    public static implicit operator ContentAddress(HcAddressableReference<T> reference) => reference.Key ?? "";

    public override string ToString() => Key ?? "";
}

/// <summary>In JSON a reference is just its text.</summary>
internal sealed class AddressableReferenceJson : JsonConverterFactory
{
    public override bool CanConvert(Type type) => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(HcAddressableReference<>);

    public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options) =>
        (JsonConverter)Activator.CreateInstance(typeof(Converter<>).MakeGenericType(type.GetGenericArguments()))!;

    private sealed class Converter<T> : JsonConverter<HcAddressableReference<T>> where T : class
    {
        public override HcAddressableReference<T> Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            new(reader.GetString());

        public override void Write(Utf8JsonWriter writer, HcAddressableReference<T> value, JsonSerializerOptions options) =>
            writer.WriteStringValue(value.ToString());
    }
}
