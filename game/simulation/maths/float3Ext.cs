using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Clankers.Simulation;

/// <summary>Directions and lengths as the driving rules use them: the same bits on server and clients. Angles are in degrees.</summary>
public static class float3Ext
{
    public static readonly Vector3 forwardVector = new(0, 0, 1);
    public static readonly Vector3 backVector = new(0, 0, -1);
    public static readonly Vector3 upVector = new(0, 1, 0);
    public static readonly Vector3 downVector = new(0, -1, 0);
    public static readonly Vector3 rightVector = new(1, 0, 0);
    public static readonly Vector3 leftVector = new(-1, 0, 0);
    public static readonly Vector3 positiveInfinityVector = new(float.PositiveInfinity);
    public static readonly Vector3 negativeInfinityVector = new(float.NegativeInfinity);

    private const float SmallestNormal = 1.17549435e-38f;

    public static Vector3 forward => forwardVector;

    public static Vector3 up => upVector;

    public static Vector3 down => downVector;

    public static Vector3 right => rightVector;

    public static float Magnitude(this Vector3 v) => MathF.Sqrt(Vector3.Dot(v, v));

    public static float SqrMagnitude(this Vector3 v) => Vector3.Dot(v, v);

    /// <summary>The vector with length 1. One without a length has no finite result: see <see cref="NormalizedSafe"/>.</summary>
    public static Vector3 Normalized(this Vector3 v) => v * (1 / MathF.Sqrt(Vector3.Dot(v, v)));

    public static Vector3 NormalizedSafe(this Vector3 v, Vector3 defaultValue = default) =>
        Vector3.Dot(v, v) > SmallestNormal ? v.Normalized() : defaultValue;

    /// <summary>The part of the vector along a normal of any length; none along a zero normal.</summary>
    public static Vector3 Project(this Vector3 v, Vector3 onNormal)
    {
        var squared = Vector3.Dot(onNormal, onNormal);
        return squared < float.Epsilon ? Vector3.Zero : onNormal * (Vector3.Dot(v, onNormal) / squared);
    }

    public static Vector3 ProjectOnPlane(this Vector3 v, Vector3 planeNormal) => v - v.Project(planeNormal);

    /// <summary>Where a body with this rotation looks.</summary>
    public static Vector3 Forward(this Quaternion q) => Rotate(q, forwardVector);

    public static Vector3 Right(this Quaternion q) => Rotate(q, rightVector);

    public static Vector3 Up(this Quaternion q) => Rotate(q, upVector);

    public static Vector3 Down(this Quaternion q) => Rotate(q, downVector);

    /// <summary>The degrees between two vectors; 0 when one of them has no length.</summary>
    public static float Angle(Vector3 a, Vector3 b)
    {
        var lengths = MathF.Sqrt(Vector3.Dot(a, a) * Vector3.Dot(b, b));
        return lengths < 1e-15f ? 0 : Trig.Acos(Scalar.Clamp(Vector3.Dot(a, b) / lengths, -1, 1)) * Scalar.RadiansToDegrees;
    }

    /// <summary>The product of each component with its counterpart. It is no projection.</summary>
    public static Vector3 Scale(Vector3 a, Vector3 b) => a * b;

    private static Vector3 Rotate(Quaternion q, Vector3 axis)
    {
        var u = new Vector3(q.X, q.Y, q.Z);
        var t = 2 * Vector3.Cross(u, axis);
        return axis + (q.W * t) + Vector3.Cross(u, t);
    }
}
