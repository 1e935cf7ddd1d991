using System.Reflection;
using System.Runtime.CompilerServices;

namespace Zell.Halcyon.Net;

/// <summary>What the marks on a record's fields mean for its numbers, by their places behind the tick.</summary>
internal static class HcNetRecordLayout<T> where T : unmanaged, IHcNetEntitySnapshotData
{
    /// <summary>Those that are sent as differences from an older record.</summary>
    internal static readonly int[] Sent;

    /// <summary>Those that are sent as differences from what follows from the others.</summary>
    internal static readonly Derivation[] Derived;

    internal static readonly int[] Unsent;

    static HcNetRecordLayout()
    {
        var unsent = new List<int>();
        var derived = new List<Derivation>();
        var fields = FieldsOf(typeof(T)).Skip(1).ToArray();
        var places = new Dictionary<string, int>();
        var count = 0;
        foreach (var field in fields)
        {
            places.Add(field.Name, count);
            FindUnsent(field, count, unsent);
            count += SizeOf(field.FieldType);
        }

        foreach (var field in fields)
        {
            if (field.GetCustomAttribute<FollowsFromAttribute>() is { } mark)
            {
                derived.AddRange(Enumerable.Range(0, SizeOf(field.FieldType))
                    .Select(number => new Derivation(places[field.Name] + number, places[mark.Source] + number, mark.Coarser)));
            }
        }

        Unsent = [.. unsent];
        Derived = [.. derived];
        Sent = [.. Enumerable.Range(0, count).Except(unsent).Except(derived.Select(derivation => derivation.Place))];
    }

    private static void FindUnsent(FieldInfo field, int place, List<int> unsent)
    {
        if (field.IsDefined(typeof(UnsentAttribute)))
        {
            unsent.AddRange(Enumerable.Range(place, SizeOf(field.FieldType)));
        }
        else if (!field.FieldType.IsPrimitive)
        {
            foreach (var part in FieldsOf(field.FieldType))
            {
                FindUnsent(part, place, unsent);
                place += SizeOf(part.FieldType);
            }
        }
    }

    /// <summary>In the order in which they lie in memory.</summary>
    private static IEnumerable<FieldInfo> FieldsOf(Type type) =>
        type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic).OrderBy(field => field.MetadataToken);

    /// <summary>In numbers of 32 bits.</summary>
    private static int SizeOf(Type type) => RuntimeHelpers.SizeOf(type.TypeHandle) / sizeof(int);

    internal readonly record struct Derivation(int Place, int Source, int Coarser)
    {
        internal int From(ReadOnlySpan<int> numbers) => numbers[Source] / Coarser;
    }
}
