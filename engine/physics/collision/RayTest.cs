using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Engine.Physics;

/// <summary>
/// Where a ray meets single shapes. Each test knows how much of the ray still counts, and shortens it when it finds something
/// nearer. A ray that starts inside meets the shape at once, and the shape's normal then points against it.
/// </summary>
internal static class RayTest
{
    private const int MaxRounds = 32;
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

    /// <summary>Goes along the ray by what is free around it.</summary>
    private static bool MeetsRound(Vector3 start, Vector3 way, PlacedShape shape, ref float length, ref Vector3 normal)
    {
        var (first, last) = (shape.Corner(0), shape.Corner(shape.CornerCount - 1));
        var axis = last - first;
        var (axisSquared, wayLength) = (axis.LengthSquared(), way.Length());
        var share = 0f;
        for (var round = 0; round < MaxRounds && share < length; round++)
        {
            var point = start + (way * share);
            var place = axisSquared > 0 ? Math.Clamp(Vector3.Dot(point - first, axis) / axisSquared, 0, 1) : 0;
            var outward = point - (first + (axis * place));
            var gap = outward.Length() - shape.Radius;
            if (gap < Touching)
            {
                length = share;
                normal = share == 0 ? Vectors.Normalize(-way) : Vectors.Normalize(outward);
                return true;
            }

            share += gap / wayLength;
        }

        return false;
    }
}
