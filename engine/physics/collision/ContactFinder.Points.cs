using System.Numerics;

namespace Zell.Engine.Physics;

/// <summary>The places where two shapes touch, once the direction of their push is known.</summary>
internal sealed partial class ContactFinder
{
    private const int MaxPoints = ConvexShape.MostCornersOfFace;

    // A face cut to the outline of another: each cut reads one list and fills the other.
    private Vector3[] outline = new Vector3[MaxPoints];
    private Vector3[] cutOutline = new Vector3[MaxPoints];

    private bool FindPoints(PlacedShape a, PlacedShape b, in Axis axis, float margin)
    {
        Normal = axis.Normal;
        pointCount = 0;
        switch (axis.Feature)
        {
            case Feature.FaceOfA:
                AddFacePoints(a, axis.IndexA, b, margin);
                break;
            case Feature.FaceOfB:
                AddFacePoints(b, axis.IndexB, a, margin);
                break;
            case Feature.Edges:
                AddEdgePoint(a, b, axis, margin);
                break;
            case Feature.NearestPoints:
                AddNearestPoints(a, b, axis, margin);
                break;
        }

        return pointCount > 0;
    }

    private void AddPoint(Vector3 position, float separation, float margin)
    {
        if (separation <= margin && pointCount < MaxPoints)
        {
            points[pointCount++] = new ContactPoint(position, separation);
        }
    }

    /// <summary>The face of the other shape that looks most against ours, cut to our outline.</summary>
    private void AddFacePoints(PlacedShape shape, int face, PlacedShape other, float margin)
    {
        var normal = shape.FaceNormals[face];
        var corners = shape.Hull.Faces[face].Corners;
        var center = Vector3.Zero;
        foreach (var corner in corners)
        {
            center += shape.Corner(corner) / corners.Length;
        }

        var count = 0;
        foreach (var corner in other.Hull.Faces[FaceAgainst(other, normal)].Corners)
        {
            outline[count++] = other.Corner(corner);
        }

        for (var index = 0; index < corners.Length && count > 0; index++)
        {
            var start = shape.Corner(corners[index]);
            var end = shape.Corner(corners[index + 1 < corners.Length ? index + 1 : 0]);
            var outward = Vector3.Cross(end - start, normal);
            count = Cut(count, Vector3.Dot(outward, center - start) > 0 ? -outward : outward, start);
        }

        for (var index = 0; index < count; index++)
        {
            var separation = Vector3.Dot(outline[index], normal) - shape.FaceOffsets[face];
            AddPoint(outline[index] - (normal * (separation * 0.5f)), separation, margin);
        }
    }

    private static int FaceAgainst(PlacedShape shape, Vector3 normal)
    {
        var best = 0;
        var least = float.MaxValue;
        for (var face = 0; face < shape.FaceCount; face++)
        {
            var alignment = Vector3.Dot(shape.FaceNormals[face], normal);
            if (alignment < least)
            {
                least = alignment;
                best = face;
            }
        }

        return best;
    }

    /// <summary>Cuts off what of the outline lies outside a line, and returns how many corners are left.</summary>
    private int Cut(int count, Vector3 outward, Vector3 pointOnLine)
    {
        var kept = 0;
        var previous = outline[count - 1];
        var previousHeight = Vector3.Dot(outward, previous - pointOnLine);
        for (var index = 0; index < count; index++)
        {
            var current = outline[index];
            var height = Vector3.Dot(outward, current - pointOnLine);
            if (height * previousHeight < 0 && kept < MaxPoints)
            {
                cutOutline[kept++] = previous + ((current - previous) * (previousHeight / (previousHeight - height)));
            }

            if (height <= 0 && kept < MaxPoints)
            {
                cutOutline[kept++] = current;
            }

            (previous, previousHeight) = (current, height);
        }

        (outline, cutOutline) = (cutOutline, outline);
        return kept;
    }

    /// <summary>Where two edges cross.</summary>
    private void AddEdgePoint(PlacedShape a, PlacedShape b, in Axis axis, float margin)
    {
        var (startA, endA) = OuterEdge(a, a.EdgeDirections[axis.IndexA], -axis.Normal);
        var (startB, endB) = OuterEdge(b, b.EdgeDirections[axis.IndexB], axis.Normal);
        var (wayA, wayB, between) = (endA - startA, endB - startB, startA - startB);
        var (squaredA, squaredB, both) = (wayA.LengthSquared(), wayB.LengthSquared(), Vector3.Dot(wayA, wayB));
        var (towardsA, towardsB) = (Vector3.Dot(wayA, between), Vector3.Dot(wayB, between));

        var determinant = (squaredA * squaredB) - (both * both);
        var placeA = determinant > 1e-9f ? Math.Clamp(((both * towardsB) - (towardsA * squaredB)) / determinant, 0, 1) : 0.5f;
        var placeB = Math.Clamp(((both * placeA) + towardsB) / squaredB, 0, 1);
        var onA = startA + (wayA * placeA);
        var onB = startB + (wayB * placeB);
        AddPoint((onA + onB) * 0.5f, Vector3.Dot(onA - onB, axis.Normal), margin);
    }

    /// <summary>Of all edges that run in a direction, the one that lies farthest out.</summary>
    private static (Vector3 Start, Vector3 End) OuterEdge(PlacedShape shape, Vector3 direction, Vector3 outward)
    {
        var best = (Start: Vector3.Zero, End: Vector3.Zero);
        var farthest = float.MinValue;
        foreach (var edge in shape.Hull.Edges)
        {
            var (start, end) = (shape.Corner(edge.Start), shape.Corner(edge.End));
            var along = Vector3.Dot(end - start, direction);
            var height = Vector3.Dot(start + end, outward);
            if (height > farthest && along * along >= 0.999f * (end - start).LengthSquared())
            {
                farthest = height;
                best = (start, end);
            }
        }

        return best;
    }

    private void AddNearestPoints(PlacedShape a, PlacedShape b, in Axis axis, float margin)
    {
        var hasTwo = a.IsRound || b.IsRound ? AddCapsuleOnFace(a, b, axis, margin) : AddEdgeAlongEdge(a, b, axis, margin);
        if (!hasTwo)
        {
            pointCount = 0;
            AddPoint(axis.Point, axis.Separation, margin);
        }
    }

    /// <summary>A capsule that lies on a face touches it at both ends.</summary>
    private bool AddCapsuleOnFace(PlacedShape a, PlacedShape b, in Axis axis, float margin)
    {
        var (capsule, solid, towardsCapsule) = a is { IsRound: true, CornerCount: 2 } ? (a, b, axis.Normal) : (b, a, -axis.Normal);
        if (capsule.CornerCount != 2 || solid.IsRound)
        {
            return false;
        }

        var face = FaceAgainst(solid, -towardsCapsule);
        var normal = solid.FaceNormals[face];
        if (Vector3.Dot(normal, towardsCapsule) < 0.99f)
        {
            return false;
        }

        var (start, end) = (capsule.Corner(0), capsule.Corner(1));
        var (first, last) = (0f, 1f);
        var corners = solid.Hull.Faces[face].Corners;
        for (var index = 0; index < corners.Length; index++)
        {
            var corner = solid.Corner(corners[index]);
            var outward = Vector3.Cross(solid.Corner(corners[index + 1 < corners.Length ? index + 1 : 0]) - corner, normal);
            var (startHeight, endHeight) = (Vector3.Dot(start - corner, outward), Vector3.Dot(end - corner, outward));
            if (startHeight > 0 && endHeight > 0)
            {
                return false;
            }

            if (startHeight > 0)
            {
                first = MathF.Max(first, startHeight / (startHeight - endHeight));
            }
            else if (endHeight > 0)
            {
                last = MathF.Min(last, startHeight / (startHeight - endHeight));
            }
        }

        if (last - first < 0.05f)
        {
            return false;
        }

        AddPointBelow(start + ((end - start) * first));
        AddPointBelow(start + ((end - start) * last));
        return pointCount > 0;

        void AddPointBelow(Vector3 center) =>
            AddPoint(center - (normal * capsule.Radius), Vector3.Dot(center, normal) - solid.FaceOffsets[face] - capsule.Radius, margin);
    }

    /// <summary>Two edges that lie along each other touch at both ends of what they share.</summary>
    private bool AddEdgeAlongEdge(PlacedShape a, PlacedShape b, in Axis axis, float margin)
    {
        if (!HasOuterEdge(a, -axis.Normal, out var startA, out var endA) || !HasOuterEdge(b, axis.Normal, out var startB, out var endB))
        {
            return false;
        }

        var (wayA, wayB) = (endA - startA, endB - startB);
        var (squared, both) = (wayA.LengthSquared(), Vector3.Dot(wayA, wayB));
        if (both * both <= 0.98f * squared * wayB.LengthSquared())
        {
            return false;
        }

        var (placeStart, placeEnd) = (Vector3.Dot(startB - startA, wayA) / squared, Vector3.Dot(endB - startA, wayA) / squared);
        var first = MathF.Max(0, MathF.Min(placeStart, placeEnd));
        var last = MathF.Min(1, MathF.Max(placeStart, placeEnd));
        if (last - first <= 0.02f)
        {
            return false;
        }

        AddPoint(startA + (wayA * first), axis.Separation, margin);
        AddPoint(startA + (wayA * last), axis.Separation, margin);
        return true;
    }

    /// <summary>Whether exactly two corners lie farthest out.</summary>
    private static bool HasOuterEdge(PlacedShape shape, Vector3 outward, out Vector3 start, out Vector3 end)
    {
        (start, end) = (default, default);
        var level = shape.Highest(outward) - 0.01f;
        var count = 0;
        for (var index = 0; index < shape.CornerCount; index++)
        {
            var corner = shape.Corner(index);
            if (Vector3.Dot(corner, outward) >= level)
            {
                (start, end) = count == 0 ? (corner, end) : (start, corner);
                count++;
            }
        }

        return count == 2;
    }
}
