using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Clankers.Simulation;

public static class quatExt
{
    /// <summary>The degrees between two rotations. A rotation and its negation are the same.</summary>
    public static float Angle(Quaternion a, Quaternion b) =>
        2 * Trig.Acos(Scalar.Min(MathF.Abs(Quaternion.Dot(a, b)), 1)) * Scalar.RadiansToDegrees;
}
