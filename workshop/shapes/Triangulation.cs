using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>Cuts a flat shape into triangles, shortest cuts first, which avoids slivers.</summary>
internal static class Triangulation
{
    private const float AlmostStraight = -1e-9f;

    /// <param name="outline">Anticlockwise, without crossings.</param>
    public static List<int> Of(IReadOnlyList<Vector2> outline)
    {
        var left = Enumerable.Range(0, outline.Count).ToList();
        var triangles = new List<int>();
        while (left.Count > 2)
        {
            var (best, shortest) = (-1, float.MaxValue);
            for (var i = 0; i < left.Count; i++)
            {
                var (a, b, c) = (left[(i + left.Count - 1) % left.Count], left[i], left[(i + 1) % left.Count]);
                var length = Vector2.DistanceSquared(outline[a], outline[c]);
                if (length < shortest && CanCut(outline, left, a, b, c))
                {
                    (best, shortest) = (i, length);
                }
            }

            if (best < 0)
            {
                break;
            }

            triangles.AddRange([left[(best + left.Count - 1) % left.Count], left[best], left[(best + 1) % left.Count]]);
            left.RemoveAt(best);
        }

        return triangles;
    }

    /// <summary>The corner b bends outwards and no other corner lies in the triangle.</summary>
    private static bool CanCut(IReadOnlyList<Vector2> outline, List<int> left, int a, int b, int c)
    {
        var (pa, pb, pc) = (outline[a], outline[b], outline[c]);
        if (Area(pa, pb, pc) < AlmostStraight)
        {
            return false;
        }

        foreach (var other in left)
        {
            var point = outline[other];
            if (other != a && other != b && other != c && Area(pa, pb, point) > 0 && Area(pb, pc, point) > 0 && Area(pc, pa, point) > 0)
            {
                return false;
            }
        }

        return true;
    }

    private static float Area(Vector2 a, Vector2 b, Vector2 c) => (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
}
