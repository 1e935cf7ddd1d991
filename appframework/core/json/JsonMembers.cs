using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.Serialization;

namespace Orvane.Core;

/// <summary>
/// What of a class stands in JSON: its public fields, its own before the inherited ones, then the properties that carry
/// <see cref="DataMemberAttribute"/>; each in the order of declaration, none that is marked to be ignored.
/// </summary>
internal static class JsonMembers
{
    private const BindingFlags Declared = BindingFlags.Public | BindingFlags.Instance | BindingFlags.DeclaredOnly;

    private static readonly ConcurrentDictionary<Type, JsonMember[]> Known = new();

    public static JsonMember[] Of(Type type) => Known.GetOrAdd(type, Find);

    public static string NameOf(MemberInfo member) => member.GetCustomAttribute<DataMemberAttribute>()?.Name ?? member.Name;

    public static bool IsIgnored(MemberInfo member) => member.IsDefined(typeof(IgnoreDataMemberAttribute));

    private static JsonMember[] Find(Type type)
    {
        var fields = Bases(type).SelectMany(at => at.GetFields(Declared).OrderBy(field => field.MetadataToken))
            .Where(field => !IsIgnored(field))
            .Select(field => new JsonMember(NameOf(field), field.GetValue));
        var properties = Bases(type).SelectMany(at => at.GetProperties(Declared).OrderBy(property => property.MetadataToken))
            .Where(property => property.CanRead && property.IsDefined(typeof(DataMemberAttribute)) && !IsIgnored(property))
            .Select(property => new JsonMember(NameOf(property), property.GetValue));
        return [.. fields, .. properties];
    }

    private static IEnumerable<Type> Bases(Type? type)
    {
        for (; type is not null; type = type.BaseType)
        {
            yield return type;
        }
    }
}

internal sealed record JsonMember(string Name, Func<object, object?> Read);
