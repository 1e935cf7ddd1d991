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
    internal static readonly HcNetTurn[] Turns;
    internal static readonly HcNetMove[] Moves;
    internal static readonly HcNetDerivation[] Derivations;
    internal static readonly int[] Unsent;

    static HcNetRecordLayout()
    {
        var unsent = new List<int>();
        var velocities = new List<int>();
        var poses = new List<int>();
        var moves = new List<HcNetMove>();
        var turns = new List<HcNetTurn>();
        var derivations = new List<HcNetDerivation>();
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
                var center = moved.Center is null ? -1 : places[moved.Center];
                moves.Add(new HcNetMove(place, places[moved.Velocity], moved.Finer, center, places[moved.Rotation]));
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
                derivations.AddRange(all.Select(number => new HcNetDerivation(number, places[follows.Source] + number - place, follows.Coarser)));
            }
        }

        Unsent = [.. unsent];
        Velocities = [.. velocities.Order()];
        Moves = [.. moves];
        Turns = [.. turns];
        Derivations = [.. derivations];
        States = [.. Enumerable.Range(0, count).Except([.. unsent, .. velocities, .. poses, .. derivations.Select(derivation => derivation.Place)])];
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
}

/// <summary>A number that as a rule follows from another of the same record.</summary>
/// <param name="Place">Its place.</param>
/// <param name="Source">That of the other.</param>
/// <param name="Coarser">How many steps of the other make one.</param>
internal readonly record struct HcNetDerivation(int Place, int Source, int Coarser);
