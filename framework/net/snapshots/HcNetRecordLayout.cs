using System.Reflection;
using System.Runtime.CompilerServices;

namespace Zell.Halcyon.Net;

/// <summary>
/// What the marks on a record's fields mean for its numbers, by their places behind the tick. The groups travel in this order: each
/// helps to foretell those behind it.
/// </summary>
internal static class HcNetRecordLayout<T> where T : unmanaged, IHcNetEntitySnapshotData
{
    internal static readonly int[] States;
    internal static readonly int[] Velocities;
    internal static readonly int[] Poses;
    internal static readonly int[] Derived;
    internal static readonly int[] Unsent;

    private static readonly HcNetMove[] Moves;
    private static readonly HcNetTurn[] Turns;
    private static readonly Derivation[] Derivations;

    static HcNetRecordLayout()
    {
        var unsent = new List<int>();
        var velocities = new List<int>();
        var poses = new List<int>();
        var moves = new List<HcNetMove>();
        var turns = new List<HcNetTurn>();
        var derivations = new List<Derivation>();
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
            var place = places[field.Name];
            var all = Enumerable.Range(place, SizeOf(field.FieldType));
            if (field.GetCustomAttribute<MovedByAttribute>() is { } moved)
            {
                moves.Add(new HcNetMove(place, places[moved.Velocity], moved.Finer));
                velocities.AddRange(Enumerable.Range(places[moved.Velocity], 3));
                poses.AddRange(all);
            }
            else if (field.GetCustomAttribute<TurnedByAttribute>() is { } turned)
            {
                turns.Add(new HcNetTurn(place, places[turned.Spin]));
                velocities.AddRange(Enumerable.Range(places[turned.Spin], 3));
                poses.AddRange(all);
            }
            else if (field.GetCustomAttribute<FollowsFromAttribute>() is { } follows)
            {
                derivations.AddRange(all.Select(number => new Derivation(number, places[follows.Source] + number - place, follows.Coarser)));
            }
        }

        Unsent = [.. unsent];
        Velocities = [.. velocities.Order()];
        Poses = [.. poses];
        Moves = [.. moves];
        Turns = [.. turns];
        Derivations = [.. derivations];
        Derived = [.. derivations.Select(derivation => derivation.Place)];
        States = [.. Enumerable.Range(0, count).Except([.. unsent, .. velocities, .. poses, .. Derived])];
    }

    /// <summary>Foretells where bodies are and how they are turned.</summary>
    /// <param name="before">The older record.</param>
    /// <param name="now">The new one, of which the velocities are known.</param>
    /// <param name="ticks">The time between them.</param>
    /// <param name="foretold">Gets the poses.</param>
    internal static void ForetellPoses(ReadOnlySpan<int> before, ReadOnlySpan<int> now, uint ticks, Span<int> foretold)
    {
        foreach (var move in Moves)
        {
            move.Foretell(before, now, ticks, foretold);
        }

        foreach (var turn in Turns)
        {
            turn.Foretell(before, now, ticks, foretold);
        }
    }

    /// <summary>Foretells what follows from other numbers of the same record.</summary>
    internal static void Derive(ReadOnlySpan<int> now, Span<int> foretold)
    {
        foreach (var (place, source, coarser) in Derivations)
        {
            foretold[place] = now[source] / coarser;
        }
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

    private readonly record struct Derivation(int Place, int Source, int Coarser);
}
