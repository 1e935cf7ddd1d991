using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>
/// Draws the outlines of all regions. What two regions share is one chain of corners, so their triangles meet without gaps.
/// </summary>
internal sealed class Outlines
{
    /// <summary>How far outlines may be off, in metres.</summary>
    private const float Tolerance = 0.15f;

    /// <summary>Outlines are counted in half columns, and so are corners.</summary>
    private const float Unit = ColumnGrid.Cell / 2;

    /// <summary>A wall that goes on for so many columns on both sides of a corner is no stairs.</summary>
    private const int StraightRun = 4;

    private static readonly Corner[] CornersOfColumn = [new(0, 0), new(2, 0), new(2, 2), new(0, 2)];

    private readonly FloorField field;
    private readonly RegionMap map;

    /// <summary>By the regions on both sides, and the first two corners.</summary>
    private readonly Dictionary<(int, int, Corner, Corner), Chain> chains = [];

    public Outlines(FloorField field)
    {
        this.field = field;
        map = new RegionMap(field);
        for (var region = 0; region < map.Regions.Count; region++)
        {
            Trace(region);
        }

        while (map.Regions.Count(Untangle) > 0)
        {
        }
    }

    public IReadOnlyList<Region> Regions => map.Regions;

    public Vector2 PlaceOf(Corner corner) => field.Grid.Origin + (corner.ToVector() * Unit);

    /// <summary>Goes along all sides of the region's columns that lead to something else.</summary>
    private void Trace(int region)
    {
        var sides = new SortedDictionary<Corner, Side>();
        foreach (var side in map.FloorsOf(region).SelectMany(floor => SidesOf(floor, region)))
        {
            sides.Add(side.From, side);
        }

        while (sides.Count > 0)
        {
            var loop = new List<Side>();
            for (var corner = sides.First().Key; sides.Remove(corner, out var side); corner = side.To)
            {
                loop.Add(side);
            }

            map.Regions[region].Loops.Add(Split(region, loop));
        }
    }

    /// <summary>Those that don't lead to the region itself, with the region on their left.</summary>
    private IEnumerable<Side> SidesOf(int floor, int region)
    {
        var column = field[floor].Column;
        var first = new Corner(column % field.Grid.Width, column / field.Grid.Width) * 2;
        for (var direction = 0; direction < FloorField.Directions; direction++)
        {
            var next = field.NextTo(floor, direction);
            var beyond = next < 0 ? -1 : map.RegionOf(next);
            if (beyond != region)
            {
                yield return new Side(
                    first + CornersOfColumn[direction], first + CornersOfColumn[(direction + 1) % CornersOfColumn.Length], beyond);
            }
        }
    }

    /// <summary>Cuts an outline where another region begins beyond it.</summary>
    private List<Piece> Split(int region, List<Side> loop)
    {
        var starts = Enumerable.Range(0, loop.Count).Where(index => loop[index].Beyond != loop[(index + loop.Count - 1) % loop.Count].Beyond).ToList();
        if (starts.Count == 0)
        {
            starts.Add(loop.FindIndex(side => side.From == loop.Min(other => other.From)));
        }

        var pieces = new List<Piece>();
        for (var piece = 0; piece < starts.Count; piece++)
        {
            var start = starts[piece];
            var end = piece + 1 < starts.Count ? starts[piece + 1] : starts[0] + loop.Count;
            var corners = Enumerable.Range(start, end - start + 1).Select(index => loop[index % loop.Count].From).ToArray();
            pieces.Add(Share(region, loop[start].Beyond, corners));
        }

        return pieces;
    }

    /// <summary>Both regions must find the same chain, so it always runs from its smaller end.</summary>
    private Piece Share(int region, int beyond, Corner[] corners)
    {
        var isForward = (corners[0], corners[1]).CompareTo((corners[^1], corners[^2])) < 0;
        if (!isForward)
        {
            Array.Reverse(corners);
        }

        corners = Smooth(corners);
        var key = (Math.Min(region, beyond), Math.Max(region, beyond), corners[0], corners[1]);
        if (!chains.TryGetValue(key, out var chain))
        {
            chains.Add(key, chain = new Chain(corners, Tolerance / Unit));
        }

        return new Piece(chain, isForward);
    }

    /// <summary>Through the middles of the columns' sides, slanting walls are straight instead of stairs; real corners stay.</summary>
    private static Corner[] Smooth(Corner[] corners)
    {
        var smooth = new List<Corner> { corners[0] };
        for (var index = 1; index < corners.Length; index++)
        {
            smooth.Add((corners[index - 1] + corners[index]) / 2);
            if (index >= StraightRun && index + StraightRun < corners.Length && IsStraight(index, -1) && IsStraight(index, 1)
                && corners[index] - corners[index - 1] != corners[index + 1] - corners[index])
            {
                smooth.Add(corners[index]);
            }
        }

        return [.. smooth, corners[^1]];

        bool IsStraight(int index, int way) =>
            corners[index + (StraightRun * way)] - corners[index] == (corners[index + way] - corners[index]) * StraightRun;
    }

    /// <summary>Where the outlines of a region touch or cross, the chains involved are drawn more exactly.</summary>
    private static bool Untangle(Region region)
    {
        var lines = new List<(Corner From, Corner To, Chain Chain)>();
        foreach (var chain in region.Loops.SelectMany(loop => loop).Select(piece => piece.Chain))
        {
            lines.AddRange(chain.Kept.Zip(chain.Kept.Skip(1), (from, to) => (from, to, chain)));
        }

        var tangled = new HashSet<Chain>();
        for (var index = 0; index < lines.Count; index++)
        {
            for (var other = index + 1; other < lines.Count; other++)
            {
                if (Meet(lines[index].From, lines[index].To, lines[other].From, lines[other].To))
                {
                    tangled.Add(lines[index].Chain);
                    tangled.Add(lines[other].Chain);
                }
            }
        }

        return tangled.Count(chain => chain.Refine()) > 0;
    }

    /// <summary>Whether two lines have more in common than an end.</summary>
    private static bool Meet(Corner a, Corner b, Corner c, Corner d)
    {
        if (a == c || a == d || b == c || b == d)
        {
            var shared = a == c || a == d ? a : b;
            var (end, otherEnd) = (shared == a ? b : a, shared == c ? d : c);
            return Corner.Side(shared, end, otherEnd) == 0 && Corner.Dot(end - shared, otherEnd - shared) > 0;
        }

        return Overlap(a.X, b.X, c.X, d.X)
            && Overlap(a.Z, b.Z, c.Z, d.Z)
            && Math.Sign(Corner.Side(a, b, c)) * Math.Sign(Corner.Side(a, b, d)) <= 0
            && Math.Sign(Corner.Side(c, d, a)) * Math.Sign(Corner.Side(c, d, b)) <= 0;
    }

    private static bool Overlap(int a, int b, int c, int d) => Math.Max(a, b) >= Math.Min(c, d) && Math.Max(c, d) >= Math.Min(a, b);

    /// <summary>A side of a column in an outline.</summary>
    /// <param name="From">Where it begins, with the region on its left.</param>
    /// <param name="To">Where it ends.</param>
    /// <param name="Beyond">The region on its other side; -1 for none.</param>
    private readonly record struct Side(Corner From, Corner To, int Beyond);
}
