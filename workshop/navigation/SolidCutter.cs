using System.Numerics;
using System.Runtime.InteropServices;
using Zell.Engine.Maths;

namespace Zell.Clankers.Workshop;

/// <summary>Cuts convex solids into the columns of a grid: each triangle into rows, and each row into columns.</summary>
internal sealed class SolidCutter(ColumnGrid grid)
{
    /// <summary>What only touches a column is not in it.</summary>
    private const float Touch = 0.002f;

    /// <summary>A steeper side is no top.</summary>
    private const float LeastNormalY = 0.05f;

    /// <summary>A triangle that was cut on four sides has seven corners at most.</summary>
    private const int MostCorners = 8;

    private readonly Dictionary<int, Filling> fillings = [];

    /// <param name="corners">The triangles of a convex solid, three corners each.</param>
    public List<SolidStretch> Cut(Vector3[] corners)
    {
        fillings.Clear();
        var middle = corners.Aggregate(Vector3.Zero, (sum, corner) => sum + (corner / corners.Length));
        for (var first = 0; first < corners.Length; first += 3)
        {
            CutTriangle(corners.AsSpan(first, 3), middle);
        }

        return [.. fillings.Select(column => column.Value.Describe(column.Key))];
    }

    private void CutTriangle(ReadOnlySpan<Vector3> triangle, Vector3 middle)
    {
        var normal = Vector3.Normalize(Vector3.Cross(triangle[1] - triangle[0], triangle[2] - triangle[0]));
        if (float.IsNaN(normal.X))
        {
            return;
        }

        var side = new Side(triangle[0], Vector3.Dot(normal, triangle[0] - middle) < 0 ? -normal : normal);
        var (from, to) = RangeOf(triangle, axis: 2);
        Span<Vector3> row = stackalloc Vector3[MostCorners];
        for (var z = grid.ZAt(from); z <= grid.ZAt(to); z++)
        {
            var start = grid.Origin.Y + (z * ColumnGrid.Cell);
            if (CutOut(triangle, row, axis: 2, start) is > 0 and var count)
            {
                CutRow(row[..count], z, start, side);
            }
        }
    }

    private void CutRow(ReadOnlySpan<Vector3> row, int z, float startZ, in Side side)
    {
        var (from, to) = RangeOf(row, axis: 0);
        Span<Vector3> piece = stackalloc Vector3[MostCorners];
        for (var x = grid.XAt(from); x <= grid.XAt(to); x++)
        {
            var start = grid.Origin.X + (x * ColumnGrid.Cell);
            if (CutOut(row, piece, axis: 0, start) is > 0 and var count)
            {
                var (low, high) = RangeOf(piece[..count], axis: 1);
                Fill(grid.ColumnAt(x, z), low, high, new Vector2(start, startZ), side);
            }
        }
    }

    private void Fill(int column, float low, float high, Vector2 start, in Side side)
    {
        ref var filling = ref CollectionsMarshal.GetValueRefOrAddDefault(fillings, column, out var isKnown);
        if (!isKnown)
        {
            filling = Filling.Nothing;
        }

        filling.Low = MathF.Min(filling.Low, low);
        filling.High = MathF.Max(filling.High, high);
        if (side.Normal.Y >= LeastNormalY && Math.Clamp(side.HeightAt(start + new Vector2(ColumnGrid.Cell / 2)), low, high) is var top && top > filling.Top)
        {
            (filling.Top, filling.Normal) = (top, side.Normal);
        }
    }

    private static (float From, float To) RangeOf(ReadOnlySpan<Vector3> corners, int axis)
    {
        var (from, to) = (corners[0][axis], corners[0][axis]);
        foreach (var corner in corners[1..])
        {
            (from, to) = (MathF.Min(from, corner[axis]), MathF.Max(to, corner[axis]));
        }

        return (from, to);
    }

    /// <summary>The part of a polygon that lies in the row or column that begins there.</summary>
    /// <returns>How many corners it has.</returns>
    private static int CutOut(ReadOnlySpan<Vector3> polygon, Span<Vector3> result, int axis, float start)
    {
        Span<Vector3> half = stackalloc Vector3[MostCorners];
        var count = Keep(polygon, half, axis, start + Touch, 1);
        return Keep(half[..count], result, axis, start + ColumnGrid.Cell - Touch, -1);
    }

    /// <summary>The part of a polygon beyond a place on an axis, or, by -1, before it.</summary>
    /// <returns>How many corners it has.</returns>
    private static int Keep(ReadOnlySpan<Vector3> polygon, Span<Vector3> result, int axis, float place, float direction)
    {
        var count = 0;
        for (var index = 0; index < polygon.Length; index++)
        {
            var (corner, next) = (polygon[index], polygon[(index + 1) % polygon.Length]);
            var (beyond, nextBeyond) = ((corner[axis] - place) * direction, (next[axis] - place) * direction);
            if (beyond >= 0)
            {
                result[count++] = corner;
            }

            if (beyond >= 0 != nextBeyond >= 0)
            {
                result[count++] = corner + ((next - corner) * (beyond / (beyond - nextBeyond)));
            }
        }

        return count;
    }

    /// <summary>The plane of a triangle; its normal leads out of the solid.</summary>
    private readonly record struct Side(Vector3 Point, Vector3 Normal)
    {
        public float HeightAt(Vector2 place) => Vectors.HeightOnPlane(Point, Normal, place.X, place.Y);
    }

    /// <summary>What is known so far of a solid in one column.</summary>
    private struct Filling
    {
        public static readonly Filling Nothing = new() { Low = float.MaxValue, High = float.MinValue, Top = float.MinValue };

        public float Low;
        public float High;
        public float Top;
        public Vector3 Normal;

        public readonly SolidStretch Describe(int column) => new(column, Low, Top == float.MinValue ? High : Top, Normal);
    }
}
