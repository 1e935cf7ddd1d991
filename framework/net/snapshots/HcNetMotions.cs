namespace Zell.Halcyon.Net;

/// <summary>How often a second the numbers of bodies are taken down. If it were another time, records would only become longer.</summary>
internal static class HcNetMotions
{
    internal const int TicksPerSecond = 30;
}

/// <summary>Foretells where a body is: it went on with the mean of its old and its new speed.</summary>
/// <param name="Place">Where the three numbers of its place begin.</param>
/// <param name="Velocity">Where those of its velocity begin.</param>
/// <param name="Finer">How many steps of the place make one of the velocity.</param>
internal readonly record struct HcNetMove(int Place, int Velocity, int Finer)
{
    internal void Foretell(ReadOnlySpan<int> before, ReadOnlySpan<int> now, uint ticks, Span<int> foretold)
    {
        for (var axis = 0; axis < 3; axis++)
        {
            var speeds = (long)before[Velocity + axis] + now[Velocity + axis];
            foretold[Place + axis] = unchecked(before[Place + axis] + (int)(speeds * Finer * ticks / (2 * HcNetMotions.TicksPerSecond)));
        }
    }
}

/// <summary>Foretells how a body is turned, in the same way.</summary>
/// <param name="Place">Where the four numbers of its rotation begin.</param>
/// <param name="Spin">Where the three of its spin begin.</param>
internal readonly record struct HcNetTurn(int Place, int Spin)
{
    /// <remarks>Server and client must come to the same bits: only operations that every processor rounds alike.</remarks>
    internal void Foretell(ReadOnlySpan<int> before, ReadOnlySpan<int> now, uint ticks, Span<int> foretold)
    {
        // A rotation holds half the angle, and that of the mean of two spins.
        var share = ticks / (4000.0 * HcNetMotions.TicksPerSecond);
        var (a, b, c) = (Angle(before, now, 0) * share, Angle(before, now, 1) * share, Angle(before, now, 2) * share);
        var squared = (a * a) + (b * b) + (c * c);

        // The tangent of the angle, nearly.
        var stretch = 1 + (squared / 3);
        (a, b, c) = (a * stretch, b * stretch, c * stretch);
        var length = Math.Sqrt(1 + (squared * stretch * stretch));
        double x = before[Place], y = before[Place + 1], z = before[Place + 2], w = before[Place + 3];
        foretold[Place] = (int)((x + (a * w) + (b * z) - (c * y)) / length);
        foretold[Place + 1] = (int)((y + (b * w) + (c * x) - (a * z)) / length);
        foretold[Place + 2] = (int)((z + (c * w) + (a * y) - (b * x)) / length);
        foretold[Place + 3] = (int)((w - (a * x) - (b * y) - (c * z)) / length);
    }

    private double Angle(ReadOnlySpan<int> before, ReadOnlySpan<int> now, int axis) => (double)before[Spin + axis] + now[Spin + axis];
}
