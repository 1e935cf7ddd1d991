using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>A round bar that follows a smooth line through the points of its path, with rounded ends.</summary>
internal static class TubeShape
{
    private const float ThinBar = 0.06f;

    public static Surface Build(IReadOnlyList<Vector3> path, float radius, int around, bool closed)
    {
        var surface = new Surface();
        var rings = Rings(Smooth(path, closed, path.Count == 2 ? 1 : radius < ThinBar ? 3 : 4), radius, closed);

        // Carried from ring to ring, so that the bar does not twist.
        var side = MathF.Abs(rings[0].Along.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY;
        foreach (var (at, ringRadius, lean, along) in rings)
        {
            side = Vector3.Normalize(side - along * Vector3.Dot(side, along));
            var other = Vector3.Cross(along, side);
            for (var i = 0; i <= around; i++)
            {
                var (sin, cos) = MathF.SinCos(MathF.Tau * i / around);
                var outwards = side * cos + other * sin;
                surface.Add(at + outwards * ringRadius, Vector3.Normalize(outwards * MathF.Sqrt(1 - lean * lean) + along * lean));
            }
        }

        surface.JoinRows(0, rings.Count, around + 1);
        return surface.Finish();
    }

    /// <summary>A Catmull-Rom line through the path.</summary>
    private static List<Vector3> Smooth(IReadOnlyList<Vector3> path, bool closed, int pieces)
    {
        var line = new List<Vector3>();
        for (var i = 0; i < (closed ? path.Count : path.Count - 1); i++)
        {
            var (a, b, c, d) = (At(i - 1), At(i), At(i + 1), At(i + 2));
            for (var piece = 0; piece < pieces; piece++)
            {
                var t = (float)piece / pieces;
                line.Add(0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t));
            }
        }

        line.Add(closed ? path[0] : path[^1]);
        return line;

        Vector3 At(int i) => closed ? path[(i + path.Count) % path.Count] : path[Math.Clamp(i, 0, path.Count - 1)];
    }

    private static List<(Vector3 At, float Radius, float Lean, Vector3 Along)> Rings(List<Vector3> line, float radius, bool closed)
    {
        var rings = new List<(Vector3, float, float, Vector3)>();
        var last = line.Count - 1;
        for (var i = 0; i <= last; i++)
        {
            var isSeam = closed && (i == 0 || i == last);
            var along = Vector3.Normalize(isSeam ? line[1] - line[last - 1] : line[Math.Min(i + 1, last)] - line[Math.Max(i - 1, 0)]);
            if (!closed && i == 0)
            {
                rings.AddRange(Enumerable.Reverse(Cap(-1)));
            }

            rings.Add((line[i], radius, 0, along));
            if (!closed && i == last)
            {
                rings.AddRange(Cap(1));
            }

            (Vector3, float, float, Vector3)[] Cap(int way)
            {
                var (sin, cos) = MathF.SinCos(MathF.PI / 4);
                return
                [
                    (line[i] + along * (way * 0.7f * radius * cos), radius * sin, way * cos, along),
                    (line[i] + along * (way * 0.7f * radius), 0, way, along),
                ];
            }
        }

        return rings;
    }
}
