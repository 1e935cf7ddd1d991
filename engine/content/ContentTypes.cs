using System.Collections.Concurrent;
using System.Reflection;

namespace Zell.Engine.Content;

/// <summary>
/// Finds the classes that content files name, by their short or full name. A catalog tells in which part of the program each of them
/// is, so that a program loads only the parts that it needs; what no catalog knows is searched in all of them.
/// </summary>
public static class ContentTypes
{
    private static readonly string Engine = typeof(ContentTypes).Assembly.GetName().Name!;
    private static readonly ConcurrentDictionary<(Type Kind, string Name), Type?> Known = new();

    private static readonly ConcurrentDictionary<string, string> Learned = new();

    /// <summary>Where all classes are that were asked for so far; what is no class of its kind has an empty place.</summary>
    public static IEnumerable<KeyValuePair<string, string>> Places => Known
        .Select(found => KeyValuePair.Create(KeyOf(found.Key.Kind, found.Key.Name), PlaceOf(found.Value)))
        .OrderBy(place => place.Key, StringComparer.Ordinal);

    /// <summary>The class of that kind, or null if there is none.</summary>
    public static Type? Find(Type kind, string name) => Known.GetOrAdd((kind, name), static key =>
    {
        if (Learned.TryGetValue(KeyOf(key.Kind, key.Name), out var place))
        {
            return place.Length == 0 ? null : Type.GetType(place) is { IsAbstract: false } type && type.IsAssignableTo(key.Kind) ? type : null;
        }

        // A part that nothing has used yet is not loaded, though the program refers to it.
        return Search(key.Kind, key.Name, LoadedParts()) ?? Search(key.Kind, key.Name, ReferredParts());
    });

    internal static void Learn(IEnumerable<KeyValuePair<string, string>> places)
    {
        foreach (var (name, place) in places)
        {
            Learned.TryAdd(name, place);
        }
    }

    private static string KeyOf(Type kind, string name) => $"{kind.Name} {name}";

    private static string PlaceOf(Type? type) => type is null ? "" : $"{type.FullName}, {type.Assembly.GetName().Name}";

    private static Type? Search(Type kind, string name, IEnumerable<Assembly> parts)
    {
        Type? found = null;
        foreach (var type in parts.SelectMany(part => part.GetTypes()))
        {
            if ((type.Name == name || type.FullName == name) && type.IsAssignableTo(kind) && !type.IsAbstract)
            {
                found = found is null
                    ? type
                    : throw new ContentException($"'{name}' may be {found.FullName} or {type.FullName}: content must write the full name.");
            }
        }

        return found;
    }

    /// <summary>The parts of the program that use the engine and are in memory.</summary>
    internal static IEnumerable<Assembly> LoadedParts() => AppDomain.CurrentDomain.GetAssemblies().Where(UsesEngine);

    /// <summary>All parts of the program that use the engine. Those not yet in memory are loaded.</summary>
    internal static HashSet<Assembly> ReferredParts()
    {
        var parts = LoadedParts().ToHashSet();
        var open = new Queue<Assembly>(parts);
        while (open.TryDequeue(out var part))
        {
            foreach (var name in part.GetReferencedAssemblies())
            {
                if (!IsFramework(name) && Assembly.Load(name) is var referred && UsesEngine(referred) && parts.Add(referred))
                {
                    open.Enqueue(referred);
                }
            }
        }

        return parts;
    }

    private static bool UsesEngine(Assembly part) =>
        !part.IsDynamic && (part.GetName().Name == Engine || part.GetReferencedAssemblies().Any(name => name.Name == Engine));

    private static bool IsFramework(AssemblyName name) =>
        name.Name!.StartsWith("System", StringComparison.Ordinal) || name.Name is "netstandard" or "mscorlib";
}
