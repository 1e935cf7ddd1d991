using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Engine.Navigation;

/// <summary>Points on the mesh, and straight ways over it.</summary>
public sealed partial class NavigationMesh
{
    /// <summary>The nearest point of the mesh within a distance, or infinity in all three coordinates.</summary>
    public bool TryPlace(Vector3 point, float within, AreaMask mask, out MeshPoint placed)
    {
        placed = new MeshPoint(new Vector3(float.PositiveInfinity), -1);
        var best = within * within;
        var (x, z) = (bins.ColumnOf(point.X), bins.RowOf(point.Z));

        // Rings of squares around the point; a ring that lies beyond the best find ends the search.
        var first = Math.Max(0, Math.Max(Math.Max(-x, x - bins.Width + 1), Math.Max(-z, z - bins.Depth + 1)));
        var last = Math.Max(Math.Max(x, bins.Width - 1 - x), Math.Max(z, bins.Depth - 1 - z));
        var side = bins.DistanceToSide(point);
        for (var ring = first; ring <= last; ring++)
        {
            var reach = ((ring - 1) * TriangleBins.Size) + side;
            if (ring > 0 && reach * reach > best)
            {
                break;
            }

            SearchRing(x, z, ring, point, mask, ref best, ref placed);
        }

        return placed.Triangle >= 0;
    }

    /// <summary>The point of a triangle that is nearest to another point.</summary>
    public Vector3 Nearest(int triangle, Vector3 point)
    {
        var (a, b, c) = (CornerAt(triangle * 3), CornerAt((triangle * 3) + 1), CornerAt((triangle * 3) + 2));
        var normal = Vector3.Cross(b - a, c - a);
        var (best, nearest) = (float.PositiveInfinity, point);
        Look(a, b);
        Look(b, c);
        Look(c, a);
        return best < float.PositiveInfinity ? nearest : point - (normal * (Vector3.Dot(point - a, normal) / normal.LengthSquared()));

        void Look(Vector3 from, Vector3 to)
        {
            if (Vector3.Dot(Vector3.Cross(normal, to - from), point - from) < 0
                && NearestOnLine(point, from, to) is var on
                && Vector3.DistanceSquared(on, point) is var distance && distance < best)
            {
                (best, nearest) = (distance, on);
            }
        }
    }

    /// <summary>The point between two others that is nearest to a third.</summary>
    public static Vector3 NearestOnLine(Vector3 point, Vector3 start, Vector3 end)
    {
        var way = end - start;
        var length = way.LengthSquared();
        return length == 0 ? start : start + (way * Scalar.Saturate(Vector3.Dot(point - start, way) / length));
    }

    /// <summary>The triangle under or over a point, within a height; -1 beside the mesh.</summary>
    public int TriangleAt(Vector3 point, float within)
    {
        var (x, z) = (bins.ColumnOf(point.X), bins.RowOf(point.Z));
        if (x < 0 || z < 0 || x >= bins.Width || z >= bins.Depth)
        {
            return -1;
        }

        foreach (var triangle in bins[x, z])
        {
            var (a, b, c) = (CornerAt(triangle * 3), CornerAt((triangle * 3) + 1), CornerAt((triangle * 3) + 2));
            if (Side(a, b, point) >= 0 && Side(b, c, point) >= 0 && Side(c, a, point) >= 0
                && MathF.Abs(HeightAt(triangle, point) - point.Y) <= within)
            {
                return triangle;
            }
        }

        return -1;
    }

    /// <summary>Goes straight from a point towards another, as seen from above, and returns where the mesh or the way ends.</summary>
    public MeshPoint Walk(MeshPoint from, Vector3 to, AreaMask mask = AreaMask.All)
    {
        var (triangle, came) = (from.Triangle, -1);

        // From a corner or an edge, the first step could lead out of the wrong side: it starts 2 mm inside.
        var inwards = ((CornerAt(triangle * 3) + CornerAt((triangle * 3) + 1) + CornerAt((triangle * 3) + 2)) / 3) - from.Position;
        var start = from.Position + (inwards * MathF.Min(1, 0.002f / inwards.Length()));
        while (true)
        {
            var edge = FindExit(triangle, came, start, to, out var share);
            if (edge < 0)
            {
                return new MeshPoint(to with { Y = HeightAt(triangle, to) }, triangle);
            }

            var next = neighbours[edge];
            if (next < 0 || !mask.Allows(areas[next]))
            {
                var end = Vectors.Lerp(start, to, share);
                return new MeshPoint(end with { Y = HeightAt(triangle, end) }, triangle);
            }

            (came, triangle) = (triangle, next);
        }
    }

    /// <summary>The edge through which a way leaves a triangle first, and how far along the way that is; -1 if it ends inside.</summary>
    private int FindExit(int triangle, int came, Vector3 start, Vector3 to, out float share)
    {
        (share, var exit) = (1f, -1);
        for (var edge = triangle * 3; edge < (triangle * 3) + 3; edge++)
        {
            var (a, b) = (CornerAt(edge), CornerAt(After(edge)));
            var (before, behind) = (Side(a, b, start), Side(a, b, to));
            if (behind < 0 && (came < 0 || neighbours[edge] != came) && before / (before - behind) is var at && at < share)
            {
                (share, exit) = (MathF.Max(at, 0), edge);
            }
        }

        return exit;
    }

    private void SearchRing(int x, int z, int ring, Vector3 point, AreaMask mask, ref float best, ref MeshPoint placed)
    {
        for (var row = Math.Max(0, z - ring); row <= Math.Min(bins.Depth - 1, z + ring); row++)
        {
            var step = row == z - ring || row == z + ring ? 1 : 2 * ring;
            for (var column = x - ring; column <= Math.Min(bins.Width - 1, x + ring); column += step)
            {
                if (column >= 0)
                {
                    SearchBin(bins[column, row], point, mask, ref best, ref placed);
                }
            }
        }
    }

    private void SearchBin(ReadOnlySpan<int> triangles, Vector3 point, AreaMask mask, ref float best, ref MeshPoint placed)
    {
        foreach (var triangle in triangles)
        {
            if (mask.Allows(areas[triangle])
                && Nearest(triangle, point) is var near
                && Vector3.DistanceSquared(near, point) is var distance
                && (distance < best || (distance == best && placed.Triangle < 0)))
            {
                best = distance;
                placed = new MeshPoint(near, triangle);
            }
        }
    }
}
