using System.Reflection;

namespace Zell.Clankers.Codecs;

/// <summary>Says what goes over the line for each kind of entity, so that peers can tell whether they understand each other.</summary>
public static class SnapshotLayout
{
    /// <summary>A line for each kind, in the order in which peers know them.</summary>
    public static IEnumerable<string> Describe() => ClankersEntityKinds.All.Select(kind =>
        string.Join(' ', SnapshotOf(kind.GetType()).GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .OrderBy(field => field.MetadataToken)
            .Select(field => $"{field.FieldType.Name} {field.Name}")));

    /// <summary>The second thing that the base of each kind is told.</summary>
    private static Type SnapshotOf(Type kind) => kind is { IsGenericType: true, GenericTypeArguments: [_, var snapshot, ..] } ? snapshot : SnapshotOf(kind.BaseType!);
}
