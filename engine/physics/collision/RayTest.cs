using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Engine.Physics;

/// <summary>
/// Where a ray meets single shapes. Each test knows how much of the ray still counts, and shortens it when it finds something
/// nearer. A ray that starts inside meets the shape at once, and the shape's normal then points against it.
/// </summary>
internal static class RayTest
{
    private const float Touching = 1e-4f;

    /// <summary>Triangles are met from their front only.</summary>
    internal static bool Meets(Vector3 start, Vector3 way, in LevelTriangle triangle, ref float length)
    {
        var (ab, ac) = (triangle.B - triangle.A, triangle.C - triangle.A);
        var across = Vector3.Cross(way, ac);
        var determinant = Vector3.Dot(ab, across);
        if (determinant < 1e-12f)
        {
            return false;
        }

        var fromA = start - triangle.A;
        var alongAb = Vector3.Dot(fromA, across) / determinant;
        if (alongAb is < 0 or > 1)
        {
            return false;
        }

        var side = Vector3.Cross(fromA, ab);
        var alongAc = Vector3.Dot(way, side) / determinant;
        var share = Vector3.Dot(ac, side) / determinant;
        if (alongAc < 0 || alongAb + alongAc > 1 || share < 0 || share >= length)
        {
            return false;
        }

        length = share;
        return true;
    }

    internal static bool Meets(Vector3 start, Vector3 way, PlacedShape shape, ref float length, ref Vector3 normal) =>
        shape.IsRound ? MeetsRound(start, way, shape, ref length, ref normal) : MeetsSolid(start, way, shape, ref length, ref normal);

    /// <summary>The ray is inside while it is behind all faces.</summary>
    private static bool MeetsSolid(Vector3 start, Vector3 way, PlacedShape shape, ref float length, ref Vector3 normal)
    {
        var (enter, leave) = (0f, length);
        var face = -1;
        for (var index = 0; index < shape.FaceCount; index++)
        {
            var depth = shape.FaceOffsets[index] - Vector3.Dot(shape.FaceNormals[index], start);
            var speed = Vector3.Dot(shape.FaceNormals[index], way);
            if (speed == 0)
            {
                if (depth < 0)
                {
                    return false;
                }
            }
            else if (speed > 0)
            {
                leave = MathF.Min(leave, depth / speed);
            }
            else if (depth / speed > enter)
            {
                enter = depth / speed;
                face = index;
            }

            if (enter > leave)
            {
                return false;
            }
        }

        if (enter >= length)
        {
            return false;
        }

        length = enter;
        normal = face < 0 ? Vectors.Normalize(-way) : shape.FaceNormals[face];
        return true;
    }

    private static bool MeetsRound(Vector3 start, Vector3 way, PlacedShape shape, ref float length, ref Vector3 normal)
    {
        var (first, last) = (shape.Corner(0), shape.Corner(shape.CornerCount - 1));
        var share = OutwardFrom(first, last, start).Length() - shape.Radius < Touching ? 0 : ShareToRound(start, way, first, last, shape.Radius);
        if (!(share < length))
        {
            return false;
        }

        length = share;
        normal = Vectors.Normalize(share == 0 ? -way : OutwardFrom(first, last, start + (way * share)));
        return true;
    }

    /// <summary>Where a ray from outside meets a capsule: at its side, else at the nearer of the balls at its ends.</summary>
    private static float ShareToRound(Vector3 start, Vector3 way, Vector3 first, Vector3 last, float radius)
    {
        var axis = last - first;
        var squared = axis.LengthSquared();
        if (squared > 0)
        {
            var share = ShareToBall(Vectors.ProjectOnPlane(start - first, axis), Vectors.ProjectOnPlane(way, axis), radius);
            if (share < float.PositiveInfinity && Vector3.Dot(start + (way * share) - first, axis) / squared is >= 0 and <= 1)
            {
                return share;
            }
        }

        return MathF.Min(ShareToBall(start - first, way, radius), ShareToBall(start - last, way, radius));
    }

    /// <summary>Infinity for a ray that passes the ball, or leads away from it.</summary>
    /// <param name="from">The start, seen from the middle of the ball.</param>
    /// <param name="way">The ray.</param>
    /// <param name="radius">Of the ball.</param>
    private static float ShareToBall(Vector3 from, Vector3 way, float radius)
    {
        var squared = way.LengthSquared();
        var middle = -Vector3.Dot(from, way) / squared;
        var share = middle - MathF.Sqrt(((radius * radius) - (from + (way * middle)).LengthSquared()) / squared);
        return share >= 0 ? share : float.PositiveInfinity;
    }

    /// <summary>The way to a point from the nearest one of a line.</summary>
    private static Vector3 OutwardFrom(Vector3 first, Vector3 last, Vector3 point)
    {
        var axis = last - first;
        var squared = axis.LengthSquared();
        return point - (squared > 0 ? first + (axis * Math.Clamp(Vector3.Dot(point - first, axis) / squared, 0, 1)) : first);
    }
}
