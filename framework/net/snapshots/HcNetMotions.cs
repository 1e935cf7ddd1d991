using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>
/// How far bodies get between two records. Server and client must come to the same bits: only operations that every processor rounds
/// alike.
/// </summary>
internal static class HcNetMotions
{
    /// <summary>How often a second bodies move. If it were another time, records would only become longer.</summary>
    private const double TicksPerSecond = 30;

    /// <summary>How far a speed leads that changes evenly: each tick moves a body by the speed that it has at its end.</summary>
    internal static double Way(int speedBefore, int speedNow, uint ticks) =>
        ((speedBefore * (ticks - 1.0)) + (speedNow * (ticks + 1.0))) / (2 * TicksPerSecond);
}

/// <summary>Foretells where a body is: it went on as it did, and turned about its centre of mass.</summary>
/// <param name="Place">Where the three numbers of its place begin.</param>
/// <param name="Velocity">Where those of its velocity begin.</param>
/// <param name="Finer">How many steps of the place make one of the velocity.</param>
/// <param name="Center">Where those of its centre of mass begin, in steps of the velocity; -1 if that is its place.</param>
/// <param name="Turn">Where the four numbers of its rotation begin.</param>
internal readonly record struct HcNetMove(int Place, int Velocity, int Finer, int Center, int Turn)
{
    internal void Code<TCoder>(ref TCoder coder, scoped HcNetRecordHistory history, scoped Span<int> now, uint ticks)
        where TCoder : IAdaptiveCoder, allows ref struct
    {
        var (x, y, z) = Center < 0 ? default : SwingOf(history.Newest, now);
        Code(ref coder, history, now, ticks, 0, x);
        Code(ref coder, history, now, ticks, 1, y);
        Code(ref coder, history, now, ticks, 2, z);
    }

    private void Code<TCoder>(ref TCoder coder, scoped HcNetRecordHistory history, scoped Span<int> now, uint ticks, int axis, double swing)
        where TCoder : IAdaptiveCoder, allows ref struct
    {
        var place = Place + axis;
        var way = HcNetMotions.Way(history.Newest[Velocity + axis], now[Velocity + axis], ticks) + swing;
        now[place] = coder.Code(history.TopicOf(Topic.Poses, place), unchecked(history.Newest[place] + (int)(way * Finer)), now[place]);
    }

    /// <summary>How far the place swings as the body turns.</summary>
    private (double X, double Y, double Z) SwingOf(ReadOnlySpan<int> before, ReadOnlySpan<int> now)
    {
        var center = now.Slice(Center, 3);
        var (from, to) = (Turned(center, before.Slice(Turn, 4)), Turned(center, now.Slice(Turn, 4)));
        return (from.X - to.X, from.Y - to.Y, from.Z - to.Z);
    }

    private static (double X, double Y, double Z) Turned(ReadOnlySpan<int> point, ReadOnlySpan<int> rotation)
    {
        double x = rotation[0], y = rotation[1], z = rotation[2], w = rotation[3];
        double a = point[0], b = point[1], c = point[2];
        var axisSquared = (x * x) + (y * y) + (z * z);
        var lengthSquared = Math.Max(axisSquared + (w * w), 1);
        var along = 2 * ((x * a) + (y * b) + (z * c));
        var straight = (w * w) - axisSquared;
        return (
            ((straight * a) + (along * x) + (2 * w * ((y * c) - (z * b)))) / lengthSquared,
            ((straight * b) + (along * y) + (2 * w * ((z * a) - (x * c)))) / lengthSquared,
            ((straight * c) + (along * z) + (2 * w * ((x * b) - (y * a)))) / lengthSquared);
    }
}

/// <summary>Foretells how a body is turned, in the same way.</summary>
/// <param name="Place">Where the four numbers of its rotation begin.</param>
/// <param name="Spin">Where the three of its spin begin.</param>
internal readonly record struct HcNetTurn(int Place, int Spin)
{
    private const int Numbers = 4;

    internal void Code<TCoder>(ref TCoder coder, scoped HcNetRecordHistory history, scoped Span<int> now, uint ticks)
        where TCoder : IAdaptiveCoder, allows ref struct
    {
        var before = history.Newest;
        Span<int> foretold = stackalloc int[Numbers];
        Foretell(before, now, ticks, foretold);
        var largest = 0;
        for (var number = 1; number < Numbers; number++)
        {
            largest = Math.Abs((long)foretold[number]) > Math.Abs((long)foretold[largest]) ? number : largest;
        }

        // The length of a rotation is always the same, so the largest number follows from the others.
        var rest = 0.0;
        for (var number = 0; number < Numbers; number++)
        {
            rest += (double)before[Place + number] * before[Place + number];
            if (number != largest)
            {
                var place = Place + number;
                now[place] = coder.Code(history.TopicOf(Topic.Poses, place), foretold[number], now[place]);
                rest -= (double)now[place] * now[place];
            }
        }

        var last = Math.Sqrt(Math.Max(rest, 0));
        now[Place + largest] = coder.Code(Topic.Remainders, (int)(foretold[largest] < 0 ? -last : last), now[Place + largest]);
    }

    private void Foretell(ReadOnlySpan<int> before, ReadOnlySpan<int> now, uint ticks, Span<int> foretold)
    {
        // A rotation holds half the angle; spins are thousandths.
        const double Share = 1 / 2000.0;
        var a = HcNetMotions.Way(before[Spin], now[Spin], ticks) * Share;
        var b = HcNetMotions.Way(before[Spin + 1], now[Spin + 1], ticks) * Share;
        var c = HcNetMotions.Way(before[Spin + 2], now[Spin + 2], ticks) * Share;
        var squared = (a * a) + (b * b) + (c * c);

        // The tangent of the angle, nearly.
        var stretch = 1 + (squared / 3);
        (a, b, c) = (a * stretch, b * stretch, c * stretch);
        var length = Math.Sqrt(1 + (squared * stretch * stretch));
        double x = before[Place], y = before[Place + 1], z = before[Place + 2], w = before[Place + 3];
        foretold[0] = (int)((x + (a * w) + (b * z) - (c * y)) / length);
        foretold[1] = (int)((y + (b * w) + (c * x) - (a * z)) / length);
        foretold[2] = (int)((z + (c * w) + (a * y) - (b * x)) / length);
        foretold[3] = (int)((w - (a * x) - (b * y) - (c * z)) / length);
    }
}
