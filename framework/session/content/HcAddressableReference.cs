using System.Numerics;
using System.Text.Json;
using System.Text.Json.Serialization;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Halcyon.Session;

/// <summary>Content that an author refers to, by its key or its GUID. The default value refers to nothing.</summary>
[JsonConverter(typeof(AddressableReferenceJson))]
public readonly record struct HcAddressableReference<T>(string? Key) where T : class
{
    public bool IsValid => !string.IsNullOrEmpty(Key);

    public static implicit operator ContentAddress(HcAddressableReference<T> reference) => reference.Key ?? "";

    /// <summary>Loads the content, or nothing if the reference refers to nothing.</summary>
    public LoadOperation<T> LoadAssetAsync() => IsValid ? Runtime.Current.Content.Load<T>(this) : LoadOperation<T>.None;

    /// <summary>Loads the scene beside those that are there.</summary>
    public LoadOperation<Scene> LoadSceneAsync() => IsValid ? Runtime.Current.Content.LoadScene(this) : LoadOperation<Scene>.None;

    /// <summary>Makes a copy of the scene-object template, which releasing the operation destroys.</summary>
    public LoadOperation<SceneObject> InstantiateAsync(Vector3 position, Quaternion rotation, SceneObject? parent = null) =>
        IsValid ? Runtime.Current.Content.Instantiate(this, position, rotation, parent) : LoadOperation<SceneObject>.None;

    /// <inheritdoc cref="InstantiateAsync(Vector3, Quaternion, SceneObject?)"/>
    public LoadOperation<SceneObject> InstantiateAsync(SceneObject? parent = null, bool instantiateInWorldSpace = false) =>
        IsValid ? Runtime.Current.Content.Instantiate(this, parent, instantiateInWorldSpace) : LoadOperation<SceneObject>.None;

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
