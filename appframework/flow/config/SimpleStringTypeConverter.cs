using System.Collections.Concurrent;
using System.Globalization;

namespace Orvane.Flow;

/// <summary>Turns texts into values, with a point before decimals whatever the device's language.</summary>
public static class SimpleStringTypeConverter
{
    private static readonly ConcurrentDictionary<Type, Func<string, object?>> Converters = new()
    {
        [typeof(ushort)] = Parse<ushort>,
        [typeof(short)] = Parse<short>,
        [typeof(uint)] = Parse<uint>,
        [typeof(int)] = Parse<int>,
        [typeof(ulong)] = Parse<ulong>,
        [typeof(long)] = Parse<long>,
        [typeof(float)] = data => float.TryParse(data, CultureInfo.InvariantCulture, out var number) ? number : null,
        [typeof(double)] = data => double.TryParse(data, CultureInfo.InvariantCulture, out var number) ? number : null,
        [typeof(bool)] = data => bool.TryParse(data, out var flag) ? flag : null,
        [typeof(char)] = data => data.Length == 1 ? data[0] : null,
        [typeof(string)] = data => data,
    };

    /// <summary>Says how texts become values of a type; the last one who says so counts.</summary>
    public static void RegisterConverter(Type type, Func<string, object?> converter) => Converters[type] = converter;

    /// <summary>The value, or none if the text is no such value or nobody knows the type.</summary>
    public static object? Convert(Type type, string data)
    {
        if (type.IsEnum)
        {
            return Enum.TryParse(type, data, ignoreCase: true, out var member) ? member : null;
        }

        return Converters.TryGetValue(type, out var convert) ? convert(data) : null;
    }

    /// <inheritdoc cref="Convert(Type, string)"/>
    public static object? Convert<T>(string data) => Convert(typeof(T), data);

    private static object? Parse<T>(string data)
        where T : struct, ISpanParsable<T> => T.TryParse(data, CultureInfo.InvariantCulture, out var number) ? number : null;
}
