namespace Orvane.Flow;

/// <summary>
/// Finds the types that a graph may name for its values: numbers, texts, truth values and enumerations. Graphs may come from far
/// away, so nothing else is ever looked at, let alone built.
/// </summary>
internal static class SimpleTypes
{
    public static Type? Find(string name) =>
        Type.GetType(name, FindLoaded, null, throwOnError: false) is { } type && IsSimple(type) ? type : null;

    private static bool IsSimple(Type type) => type.IsPrimitive || type.IsEnum || type == typeof(string);

    private static System.Reflection.Assembly? FindLoaded(System.Reflection.AssemblyName wanted) =>
        Array.Find(AppDomain.CurrentDomain.GetAssemblies(), module => module.GetName().Name == wanted.Name);
}
