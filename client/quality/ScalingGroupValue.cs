/*
 * Holds a single quality setting together with the flag that tells whether it counts, and reads
 * and writes it as JSON. The untyped base lets panels and groups handle values found by
 * reflection, while ScalingGroupValue<T> does the typed work. Content holds the bare value, and
 * the converter raises the flag on reading.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Zell.Clankers.Quality;

/// <summary>One value of a scaling group. Only one that is set counts; content sets it by writing it.</summary>
public abstract class ScalingGroupValue
{
    public bool overrideState { get; set; }

    public abstract object GetObjectValue();

    public abstract void SetObjectValue(object value);

    /// <summary>Goes down to the other value if that one is set and lower.</summary>
    internal abstract void Union(ScalingGroupValue other);
}

[JsonConverter(typeof(ScalingGroupValueConverter))]
public class ScalingGroupValue<T>(T value) : ScalingGroupValue
    where T : struct
{
    public T value { get; set; } = value;

    public override object GetObjectValue() => value;

    /// <summary>
    /// Unboxes, so the object must hold exactly a T; a boxed number of another type throws.
    /// </summary>
    public override void SetObjectValue(object value) => this.value = (T)value;

    public override string ToString() => $"{value} ({overrideState})";

    internal override void Union(ScalingGroupValue other)
    {
        if (other.overrideState)
        {
            var wanted = ((ScalingGroupValue<T>)other).value;
            // With 3 set here, a set 2 gives 2 and a set 5 leaves 3; if this one is not set, 5 is
            // taken as it is. The own flag stays untouched.
            value = overrideState ? Lower(value, wanted) : wanted;
        }
    }

    /// <summary>
    /// Overridable for kinds whose natural order is not their order of cost. Enums compare by
    /// number, and false is below true.
    /// </summary>
    protected virtual T Lower(T one, T other) => Comparer<T>.Default.Compare(one, other) < 0 ? one : other;
}

internal sealed class ScalingGroupValueConverter : JsonConverterFactory
{
    public override bool CanConvert(Type type) => type.IsAssignableTo(typeof(ScalingGroupValue));

    public override JsonConverter CreateConverter(Type type, JsonSerializerOptions options)
    {
        var at = type;
        // Climbs from a derived class to ScalingGroupValue<T> to learn T.
        while (!at.IsGenericType)
        {
            at = at.BaseType!;
        }

        return (JsonConverter)Activator.CreateInstance(typeof(Converter<,>).MakeGenericType(type, at.GetGenericArguments()[0]))!;
    }

    private sealed class Converter<TValue, T> : JsonConverter<TValue>
        where TValue : ScalingGroupValue<T>
        where T : struct
    {
        public override TValue Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
        {
            // Derived classes therefore need a public constructor that takes just the value.
            var value = (TValue)Activator.CreateInstance(type, System.Text.Json.JsonSerializer.Deserialize<T>(ref reader, options))!;
            value.overrideState = true;
            return value;
        }

        public override void Write(Utf8JsonWriter writer, TValue value, JsonSerializerOptions options) =>
            System.Text.Json.JsonSerializer.Serialize(writer, value.value, options);
    }
}
