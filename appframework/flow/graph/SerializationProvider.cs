using System.Collections.Concurrent;

namespace Orvane.Flow;

/// <summary>Lets a program say how values of its own types are built from the JSON in a graph.</summary>
public static class SerializationProvider
{
    private static readonly ConcurrentDictionary<string, Func<string, object?>> Builders = new();

    /// <param name="typeName">The name of the type as graphs write it.</param>
    /// <param name="function">Builds a value from its JSON.</param>
    public static void AddGetObjectFunction(string typeName, Func<string, object?> function)
    {
        if (!Builders.TryAdd(typeName, function))
        {
            throw new ArgumentException($"The type '{typeName}' has a builder already.", nameof(typeName));
        }
    }

    /// <summary>What the builder of the type makes of the JSON; none without a builder.</summary>
    public static object? DeserializeObject(string typeName, string json) =>
        Builders.TryGetValue(typeName, out var build) ? build(json) : null;
}
