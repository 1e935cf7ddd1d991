using System.Numerics;

namespace Zell.Engine.Maths;

/// <summary>Functions of vectors whose last bits are the same on every processor, unlike those of <see cref="Vector3"/>.</summary>
public static class Vectors
{
    /// <summary>The point between two others, which are its limits.</summary>
    public static Vector3 Lerp(Vector3 from, Vector3 to, float amount) => LerpUnclamped(from, to, Scalar.Saturate(amount));

    public static Vector3 LerpUnclamped(Vector3 from, Vector3 to, float amount) => from + ((to - from) * amount);

    /// <summary>The vector with length 1, or the fallback when it has no direction.</summary>
    public static Vector3 Normalize(Vector3 vector, Vector3 fallback = default)
    {
        var squared = vector.LengthSquared();
        return squared > 1.17549435e-38f ? vector * (1 / MathF.Sqrt(squared)) : fallback;
    }

    /// <summary>The vector, no longer than the given length.</summary>
    public static Vector3 ClampMagnitude(Vector3 vector, float length)
    {
        var squared = vector.LengthSquared();
        return squared > length * length ? vector * (length / MathF.Sqrt(squared)) : vector;
    }

    /// <summary>The point brought nearer to its goal by no more than the step.</summary>
    public static Vector3 MoveTowards(Vector3 current, Vector3 goal, float step) => goal - Shorten(goal - current, step);

    /// <summary>The vector less its part along a normal of any length.</summary>
    public static Vector3 ProjectOnPlane(Vector3 vector, Vector3 normal)
    {
        var squared = normal.LengthSquared();
        return squared > 0 ? vector - (normal * (Vector3.Dot(vector, normal) / squared)) : vector;
    }

    /// <summary>How high the plane through a point is at some place; the normal may have any length, but must not lie level.</summary>
    public static float HeightOnPlane(Vector3 point, Vector3 normal, float x, float z) =>
        point.Y - (((normal.X * (x - point.X)) + (normal.Z * (z - point.Z))) / normal.Y);

    private static Vector3 Shorten(Vector3 vector, float by)
    {
        var length = vector.Length();
        return length <= by ? Vector3.Zero : vector * ((length - by) / length);
    }
}
