using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>
/// Finds what is narrow in flat paint, so that it can be drawn as wide as a pixel from afar, and paler instead: otherwise lines break
/// into dashes that flicker.
/// </summary>
internal static class PaintLines
{
    /// <summary>What is wider is no line.</summary>
    private const float Widest = 0.8f;

    /// <summary>How far beside a line its surroundings begin.</summary>
    private const float Beside = 0.05f;

    private const float NearlyAsNarrow = 1.3f;

    private readonly record struct Edge(Vector2 Start, Vector2 End, Vector2 Outwards);

    /// <summary>Notes for each point on the edge of a line which way the line ends there, and how wide it is.</summary>
    /// <param name="draft">The paint.</param>
    /// <param name="firstTriangle">From there on the triangles are of one painted surface.</param>
    public static void Mark(MeshDraft draft, int firstTriangle)
    {
        var edges = FindEdges(draft, firstTriangle);
        var widths = edges.ConvertAll(edge => WidthAt(edge, edges));
        var narrowest = new Dictionary<Vector2, float>();
        for (var i = 0; i < edges.Count; i++)
        {
            foreach (var end in (ReadOnlySpan<Vector2>)[edges[i].Start, edges[i].End])
            {
                narrowest[end] = MathF.Min(widths[i], narrowest.GetValueOrDefault(end, Widest));
            }
        }

        var ways = new Dictionary<Vector2, Vector2>();
        for (var i = 0; i < edges.Count; i++)
        {
            foreach (var end in (ReadOnlySpan<Vector2>)[edges[i].Start, edges[i].End])
            {
                if (widths[i] < Widest && widths[i] <= narrowest[end] * NearlyAsNarrow)
                {
                    ways[end] = ways.GetValueOrDefault(end) + edges[i].Outwards;
                }
            }
        }

        for (var i = 3 * firstTriangle; i < draft.Triangles.Count; i++)
        {
            var point = draft.Triangles[i];
            if (ways.TryGetValue(Flat(draft.Points[point]), out var way) && way.LengthSquared() > 0.01f)
            {
                draft.Lines[point] = (Vector2.Normalize(way), narrowest[Flat(draft.Points[point])]);
            }
        }
    }

    /// <summary>Tells each point of a line the colour of what lies beside it.</summary>
    public static void LookAround(MeshDraft paint, MeshDraft ground)
    {
        var view = new ViewFromAbove(paint, ground);
        for (var point = 0; point < paint.Points.Count; point++)
        {
            var (way, width) = paint.Lines[point];
            var place = paint.Points[point] + new Vector3(way.X, 0, way.Y) * Beside;
            paint.Surroundings[point] = width > 0 ? view.ColourAt(place) ?? paint.Colours[point] : 0;
        }
    }

    private static List<Edge> FindEdges(MeshDraft draft, int firstTriangle)
    {
        var sides = new Dictionary<(Vector2, Vector2), Edge?>();
        for (var i = 3 * firstTriangle; i < draft.Triangles.Count; i += 3)
        {
            for (var corner = 0; corner < 3; corner++)
            {
                var (from, to) = (draft.Triangles[i + corner], draft.Triangles[i + (corner + 1) % 3]);
                var (start, end) = (Flat(draft.Points[from]), Flat(draft.Points[to]));
                var inner = Flat(draft.Points[draft.Triangles[i + (corner + 2) % 3]]);
                if (start == end)
                {
                    continue;
                }

                var across = Vector2.Normalize(new Vector2(end.Y - start.Y, start.X - end.X));
                var outwards = Vector2.Dot(inner - start, across) > 0 ? -across : across;

                // A side of two triangles lies within the paint.
                var key = start.X < end.X || (start.X == end.X && start.Y < end.Y) ? (start, end) : (end, start);
                sides[key] = sides.ContainsKey(key) ? null : new Edge(start, end, outwards);
            }
        }

        return [.. sides.Values.OfType<Edge>()];
    }

    /// <summary>How far it is from the middle of an edge to the edge on the other side.</summary>
    private static float WidthAt(Edge edge, List<Edge> edges)
    {
        var (from, way, width) = ((edge.Start + edge.End) / 2, -edge.Outwards, float.PositiveInfinity);
        foreach (var other in edges)
        {
            var side = other.End - other.Start;
            var slope = way.X * side.Y - way.Y * side.X;
            if (MathF.Abs(slope) < 1e-6f)
            {
                continue;
            }

            var offset = other.Start - from;
            var distance = (offset.X * side.Y - offset.Y * side.X) / slope;
            var along = (offset.X * way.Y - offset.Y * way.X) / slope;
            if (distance > 1e-3f && along is >= 0 and <= 1)
            {
                width = MathF.Min(width, distance);
            }
        }

        return width;
    }

    private static Vector2 Flat(Vector3 point) => new(MathF.Round(point.X, 3), MathF.Round(point.Z, 3));
}
