/*
 * Turns a list of corners into a polyline with blunted bends and answers questions about it by
 * distance driven. The constructor and Follow feed each corner with its neighbours to AddCorner,
 * which passes points to Add. Two lists run in step: a point and, at the same index, its distance
 * along the line from the start. PointAt, DirectionAt and FindNearest search those distances, so
 * at least one point must exist before a place is asked for.
 */
using System.Numerics;
using Zell.Engine.Maths;
using Zell.Engine.Navigation;

namespace Zell.Clankers.Bots;

/// <summary>A way to drive: straight stretches with rounded bends. Places on it are told by their distance from its start.</summary>
public sealed class VertexPath
{
    /// <summary>A bend begins and ends that far from its corner, where there is room.</summary>
    private const float BendLength = 4;

    private readonly List<Vector3> points = new(64);
    private readonly List<float> distances = new(64);

    public VertexPath(params ReadOnlySpan<Vector3> corners)
    {
        for (var corner = 0; corner < corners.Length; corner++)
        {
            AddCorner(corners[Math.Max(0, corner - 1)], corners[corner], corners[Math.Min(corner + 1, corners.Length - 1)]);
        }
    }

    public float Length => distances.Count == 0 ? 0 : distances[^1];

    public IReadOnlyList<Vector3> Points => points;

    /// <summary>Takes another way in place of the old one.</summary>
    public void Follow(NavigationPath path)
    {
        // Both lists must be emptied together, since Add continues from the last entry of each.
        points.Clear();
        distances.Clear();
        var corners = path.Corners;
        for (var corner = 0; corner < corners.Length; corner++)
        {
            var (before, after) = (Math.Max(0, corner - 1), Math.Min(corner + 1, corners.Length - 1));
            AddCorner(corners[before].Position, corners[corner].Position, corners[after].Position);
        }
    }

    public Vector3 PointAt(float distance)
    {
        var segment = Find(distance, out var share);
        return Vectors.Lerp(points[segment], points[Math.Min(segment + 1, points.Count - 1)], share);
    }

    public Vector3 DirectionAt(float distance)
    {
        var segment = Find(distance, out _);
        return Vectors.Normalize(points[Math.Min(segment + 1, points.Count - 1)] - points[segment]);
    }

    /// <summary>The place that is nearest to a point, of those between two others.</summary>
    public float FindNearest(Vector3 position, float from, float to)
    {
        // Where no stretch overlaps the range, the answer stays at its beginning.
        var (best, nearest) = (float.PositiveInfinity, from);
        for (var segment = 0; segment + 1 < points.Count; segment++)
        {
            if (distances[segment + 1] < from || distances[segment] > to)
            {
                continue;
            }

            var on = NavigationMesh.NearestOnLine(position, points[segment], points[segment + 1]);
            // Clamping comes before the comparison, so a stretch that straddles a limit competes
            // with the place actually allowed on it.
            var distance = Scalar.Clamp(distances[segment] + Vector3.Distance(points[segment], on), from, to);
            if (Vector3.DistanceSquared(PointAt(distance), position) is var away && away < best)
            {
                (best, nearest) = (away, distance);
            }
        }

        return nearest;
    }

    private void AddCorner(Vector3 before, Vector3 corner, Vector3 after)
    {
        var (back, on) = (before - corner, after - corner);
        // The first and last corners arrive as their own neighbours, so they stay sharp and the
        // way keeps its exact start.
        if (back == Vector3.Zero || on == Vector3.Zero)
        {
            Add(corner);
            return;
        }

        // Half the stretch is the limit, so neighbouring bends cannot overlap: on 6 metres each
        // takes 3 and they meet in the middle.
        var start = corner + (Vectors.Normalize(back) * Scalar.Min(BendLength, back.Length() / 2));
        var end = corner + (Vectors.Normalize(on) * Scalar.Min(BendLength, on.Length() / 2));
        Add(start);
        // This is the midpoint of a quadratic curve with the corner as control point; ends at
        // (0,0,-4) and (4,0,0) around a corner at zero give (1,0,-1).
        Add((start + end + (corner * 2)) / 4);
        Add(end);
    }

    private void Add(Vector3 point)
    {
        var step = points.Count == 0 ? 0 : Vector3.Distance(points[^1], point);
        // Skipping near-duplicates keeps the distances strictly rising, so no stretch has zero
        // length to divide by or normalize.
        if (points.Count == 0 || step > 0.01f)
        {
            distances.Add(Length + step);
            points.Add(point);
        }
    }

    private int Find(float distance, out float share)
    {
        // Stops at the last stretch at the latest. With distances 0, 5 and 9, asking for 7 gives
        // segment 1 and share 0.5.
        var segment = 0;
        while (segment + 2 < points.Count && distances[segment + 1] < distance)
        {
            segment++;
        }

        share = points.Count < 2 ? 0 : Scalar.InverseLerp(distances[segment], distances[segment + 1], distance);
        return segment;
    }
}
