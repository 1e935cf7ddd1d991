using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>A point of a line with the direction away from the line's left side, seen from its start.</summary>
internal readonly record struct ProfilePoint(Vector2 At, Vector2 Normal);

/// <summary>A line that is turned or drawn out to a shape.</summary>
internal static class Profile
{
    private const float StraightEnough = 0.01f;
    private const float SharpEnough = 1e-5f;

    /// <summary>Rounds the corners of a line. A corner that stays sharp gives two points, one for each side's normal.</summary>
    /// <param name="cell">Longer straight stretches are cut, so that baked shade has points to live on.</param>
    public static List<ProfilePoint> Round(IReadOnlyList<Vector2> line, bool closed, float radius, float cell)
    {
        var rounded = new List<ProfilePoint>();
        for (var i = 0; i < line.Count; i++)
        {
            if (!closed && (i == 0 || i == line.Count - 1))
            {
                rounded.Add(new ProfilePoint(line[i], Across(i == 0 ? line[1] - line[0] : line[i] - line[i - 1])));
            }
            else
            {
                AddCorner(rounded, line[(i + line.Count - 1) % line.Count], line[i], line[(i + 1) % line.Count], radius);
            }
        }

        return Cut(rounded, closed, cell);
    }

    private static Vector2 Across(Vector2 direction) => Vector2.Normalize(new Vector2(direction.Y, -direction.X));

    private static void AddCorner(List<ProfilePoint> line, Vector2 before, Vector2 corner, Vector2 after, float radius)
    {
        var (into, outOf) = (Vector2.Normalize(corner - before), Vector2.Normalize(after - corner));
        var (normal, nextNormal) = (Across(into), Across(outOf));
        var turn = MathF.Atan2(into.X * outOf.Y - into.Y * outOf.X, Vector2.Dot(into, outOf));
        var halfTurn = MathF.Tan(MathF.Abs(turn) / 2);

        // The arc may use up to half of each of the two stretches.
        var cut = MathF.Min(radius * halfTurn, 0.499f * MathF.Min(Vector2.Distance(corner, before), Vector2.Distance(corner, after)));
        if (MathF.Abs(turn) < StraightEnough)
        {
            line.Add(new ProfilePoint(corner, normal));
            return;
        }

        if (cut < SharpEnough)
        {
            line.Add(new ProfilePoint(corner, normal));
            line.Add(new ProfilePoint(corner, nextNormal));
            return;
        }

        var arcRadius = cut / halfTurn * MathF.Sign(turn);
        var centre = corner - into * cut - normal * arcRadius;
        var steps = Math.Max(1, (int)MathF.Round(MathF.Abs(turn) * StepsPerRadian(cut)));
        for (var i = 0; i <= steps; i++)
        {
            var (sin, cos) = MathF.SinCos(turn * i / steps);
            var turned = new Vector2(normal.X * cos - normal.Y * sin, normal.X * sin + normal.Y * cos);
            line.Add(new ProfilePoint(centre + turned * arcRadius, turned));
        }
    }

    private static float StepsPerRadian(float cut) => cut switch { > 3 => 7, > 0.3f => 2.6f, > 0.1f => 1.3f, _ => 0.6f };

    private static List<ProfilePoint> Cut(List<ProfilePoint> line, bool closed, float cell)
    {
        var cut = new List<ProfilePoint>();
        for (var i = 0; i < line.Count; i++)
        {
            cut.Add(line[i]);
            if (i == line.Count - 1 && !closed)
            {
                break;
            }

            var next = line[(i + 1) % line.Count];
            var pieces = (int)MathF.Ceiling(Vector2.Distance(line[i].At, next.At) / cell);
            for (var piece = 1; piece < pieces; piece++)
            {
                var share = (float)piece / pieces;
                var normal = Vector2.Normalize(Vector2.Lerp(line[i].Normal, next.Normal, share));
                cut.Add(new ProfilePoint(Vector2.Lerp(line[i].At, next.At, share), normal));
            }
        }

        return cut;
    }
}
