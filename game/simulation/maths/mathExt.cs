using Zell.Engine.Maths;

namespace Zell.Clankers.Simulation;

public static class mathExt
{
    /// <summary>Whether two numbers differ by no more than a millionth of the larger one, or by next to nothing.</summary>
    public static bool Approximately(float a, float b) =>
        MathF.Abs(b - a) < Scalar.Max(1e-6f * Scalar.Max(MathF.Abs(a), MathF.Abs(b)), 8 * float.Epsilon);
}
