/*
 * Reads and writes volume parameters as bare JSON values. The factory finds the value type of a
 * parameter class and builds the matching nested converter, which creates the parameter and fills
 * it through Value. IsOverridden is not written; reading sets it.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Zell.Clankers.Rendering;

/// <summary>In content a parameter is its plain value, and whoever writes one overrides it.</summary>
internal sealed class VolumeParameterConverter : JsonConverterFactory
{
    public override bool CanConvert(Type type) => type.IsAssignableTo(typeof(VolumeParameter));

    public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options)
    {
        var at = type;
        // Climbs to VolumeParameter<T> to learn T: FloatParameter gives float after one step.
        // ChoiceParameter<T> is generic too, hence the comparison of definitions.
        while (!at.IsGenericType || at.GetGenericTypeDefinition() != typeof(VolumeParameter<>))
        {
            at = at.BaseType!;
        }

        return (JsonConverter)Activator.CreateInstance(typeof(Converter<,>).MakeGenericType(type, at.GetGenericArguments()[0]))!;
    }

    private sealed class Converter<TParameter, TValue> : JsonConverter<TParameter>
        where TParameter : VolumeParameter<TValue>
    {
        public override TParameter Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            // Calls the constructor with one argument, so no limits are set here; those of the
            // stack's own parameter apply when it blends.
            var parameter = (TParameter)Activator.CreateInstance(type, [default(TValue)])!;
            parameter.Value = JsonSerializer.Deserialize<TValue>(ref reader, options)!;
            parameter.IsOverridden = true;
            return parameter;
        }

        public override void Write(Utf8JsonWriter writer, TParameter value, JsonSerializerOptions options) =>
            JsonSerializer.Serialize(writer, value.Value, options);
    }
}
