using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>
/// A box with rounded edges. Flat faces keep their exact normals, so that light breaks at the edge; the edge of a small box is one
/// strip between the normals of its two faces, which looks round and costs little.
/// </summary>
internal static class BoxShape
{
    private const float SmallEdge = 0.16f;
    private const float WideEdge = 0.4f;

    /// <param name="cell">No stretch of a face is longer, so that baked shade has points to live on.</param>
    /// <param name="isRough">Every edge is one strip.</param>
    public static Surface Build(Vector3 size, float bevel, float cell, bool isRough = false)
    {
        var surface = new Surface();
        var half = size / 2;
        bevel = MathF.Min(bevel, MathF.Min(half.X, MathF.Min(half.Y, half.Z)));
        var steps = isRough ? 0 : bevel > WideEdge ? 3 : bevel > SmallEdge ? 2 : 0;
        var lines = Enumerable.Range(0, 3).Select(axis => GridLines(half[axis] - bevel, steps, cell)).ToArray();
        for (var axis = 0; axis < 3; axis++)
        {
            AddFace(surface, axis, 1, half, bevel, lines);
            AddFace(surface, axis, -1, half, bevel, lines);
            if (steps == 0 && bevel > 0)
            {
                AddEdges(surface, axis, half - new Vector3(bevel), bevel, lines[axis]);
            }
        }

        if (steps == 0 && bevel > 0)
        {
            AddCorners(surface, half - new Vector3(bevel), bevel);
        }

        return surface.Finish();
    }

    /// <summary>Where the lines of a face's grid run, and how far the normal leans there: not at all between the bevels.</summary>
    private static List<(float At, float Lean)> GridLines(float flat, int steps, float cell)
    {
        var lines = new List<(float, float)>();
        for (var i = steps; i > 0; i--)
        {
            lines.Add((-flat, -MathF.Tan(MathF.PI / 4 * i / steps)));
        }

        var stretches = flat < 0.001f ? 0 : Math.Max(1, (int)MathF.Ceiling(2 * flat / cell));
        for (var i = 0; i <= stretches; i++)
        {
            lines.Add((stretches == 0 ? 0 : flat * (2f * i / stretches - 1), 0));
        }

        for (var i = 1; i <= steps; i++)
        {
            lines.Add((flat, MathF.Tan(MathF.PI / 4 * i / steps)));
        }

        return lines;
    }

    private static void AddFace(Surface surface, int axis, int side, Vector3 half, float bevel, List<(float At, float Lean)>[] lines)
    {
        var (u, v) = ((axis + 1) % 3, (axis + 2) % 3);
        var first = surface.Points.Count;
        foreach (var acrossU in lines[u])
        {
            foreach (var acrossV in lines[v])
            {
                var (inner, normal) = (Vector3.Zero, Vector3.Zero);
                (inner[u], normal[u]) = acrossU;
                (inner[v], normal[v]) = acrossV;
                (inner[axis], normal[axis]) = (side * (half[axis] - bevel), side);
                normal = Vector3.Normalize(normal);
                surface.Add(inner + normal * bevel, normal);
            }
        }

        surface.JoinRows(first, lines[u].Count, lines[v].Count);
    }

    /// <summary>The four strips along an axis.</summary>
    private static void AddEdges(Surface surface, int axis, Vector3 flat, float bevel, List<(float At, float Lean)> lines)
    {
        for (var edge = 0; edge < 4; edge++)
        {
            var (normalU, normalV) = (Vector3.Zero, Vector3.Zero);
            normalU[(axis + 1) % 3] = edge % 2 * 2 - 1;
            normalV[(axis + 2) % 3] = edge / 2 * 2 - 1;
            var first = surface.Points.Count;
            foreach (var normal in (ReadOnlySpan<Vector3>)[normalU, normalV])
            {
                foreach (var (at, _) in lines)
                {
                    var inner = flat * (normalU + normalV);
                    inner[axis] = at;
                    surface.Add(inner + normal * bevel, normal);
                }
            }

            surface.JoinRows(first, 2, lines.Count);
        }
    }

    private static void AddCorners(Surface surface, Vector3 flat, float bevel)
    {
        for (var corner = 0; corner < 8; corner++)
        {
            var way = new Vector3(corner % 2 * 2 - 1, corner / 2 % 2 * 2 - 1, corner / 4 * 2 - 1);
            foreach (var normal in (ReadOnlySpan<Vector3>)[Vector3.UnitX * way.X, Vector3.UnitY * way.Y, Vector3.UnitZ * way.Z])
            {
                surface.Triangles.Add(surface.Add(flat * way + normal * bevel, normal));
            }
        }
    }
}
