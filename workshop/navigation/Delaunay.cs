namespace Zell.Clankers.Workshop;

/// <summary>
/// Fills an outline and its holes with triangles that are as little pointed as may be, and keeps every edge of the outline.
/// </summary>
internal sealed class Delaunay
{
    /// <summary>The first four lie around all others, so that each of those falls into a triangle.</summary>
    private readonly List<Corner> points = [];

    /// <summary>The point in which each edge begins. Three edges one after the other go round a triangle, leftwards.</summary>
    private readonly List<int> starts = [];

    /// <summary>The edge that goes the other way, and belongs to the triangle beyond; -1 for none.</summary>
    private readonly List<int> twins = [];

    /// <summary>What must not be turned: the edges of the outline, with the inside on the left.</summary>
    private readonly HashSet<(int From, int To)> kept = [];

    private Delaunay(List<Corner> corners)
    {
        const int Around = 9;
        var (minX, maxX) = (corners.Min(corner => corner.X) - Around, corners.Max(corner => corner.X) + Around);
        var (minZ, maxZ) = (corners.Min(corner => corner.Z) - Around, corners.Max(corner => corner.Z) + Around);
        points.AddRange([new Corner(minX, minZ), new Corner(maxX, minZ), new Corner(maxX, maxZ), new Corner(minX, maxZ)]);
        starts.AddRange([0, 1, 2, 0, 2, 3]);
        twins.AddRange([-1, -1, 3, 2, -1, -1]);
        corners.ForEach(Insert);
    }

    /// <param name="loops">Corners with the inside on the left.</param>
    /// <returns>Three indices into the corners of all loops, one after the other, a triangle.</returns>
    public static List<int> Fill(List<List<Corner>> loops)
    {
        var triangles = new Delaunay([.. loops.SelectMany(loop => loop)]);
        var first = 4;
        foreach (var loop in loops)
        {
            for (var index = 0; index < loop.Count; index++)
            {
                triangles.Keep(first + index, first + ((index + 1) % loop.Count));
            }

            first += loop.Count;
        }

        triangles.Improve(Enumerable.Range(0, triangles.starts.Count));
        return triangles.FindInside();
    }

    /// <summary>The next edge round the same triangle.</summary>
    private static int After(int edge) => edge % 3 == 2 ? edge - 2 : edge + 1;

    private static int Before(int edge) => edge % 3 == 0 ? edge + 2 : edge - 1;

    private int EndOf(int edge) => starts[After(edge)];

    /// <summary>The corner of an edge's triangle that the edge doesn't touch.</summary>
    private int Opposite(int edge) => starts[Before(edge)];

    private long Side(int from, int to, int point) => Corner.Side(points[from], points[to], points[point]);

    /// <summary>Puts three triangles in place of the one in which the point lies.</summary>
    private void Insert(Corner corner)
    {
        points.Add(corner);
        var (point, old, added) = (points.Count - 1, FindTriangle(points.Count - 1), starts.Count);

        // If the point lies on an edge, one of the three is flat until the next turn of an edge.
        var (a, b, c) = (starts[old], starts[old + 1], starts[old + 2]);
        var (beyondAB, beyondBC, beyondCA) = (twins[old], twins[old + 1], twins[old + 2]);
        starts[old + 2] = point;
        starts.AddRange([b, c, point, c, a, point]);
        twins.AddRange([-1, -1, -1, -1, -1, -1]);
        Join(old, beyondAB);
        Join(added, beyondBC);
        Join(added + 3, beyondCA);
        Join(old + 1, added + 2);
        Join(added + 1, added + 5);
        Join(added + 4, old + 2);
        Improve([old, added, added + 3]);
    }

    /// <summary>The first edge of the triangle in which a point lies.</summary>
    private int FindTriangle(int point)
    {
        var edge = 0;
        while (Side(starts[edge], starts[edge + 1], point) < 0
            || Side(starts[edge + 1], starts[edge + 2], point) < 0
            || Side(starts[edge + 2], starts[edge], point) < 0)
        {
            edge += 3;
        }

        return edge;
    }

    private void Join(int edge, int twin)
    {
        twins[edge] = twin;
        if (twin >= 0)
        {
            twins[twin] = edge;
        }
    }

    /// <summary>Turns an edge within the two triangles beside it. Afterwards the new edge is the one after it.</summary>
    private void Turn(int edge)
    {
        var twin = twins[edge];
        var (opposite, oppositeTwin) = (Opposite(edge), Opposite(twin));
        var (after, afterTwin) = (After(edge), After(twin));
        var (beyond, beyondTwin) = (twins[after], twins[afterTwin]);

        // The corner that each triangle gives up goes to the other.
        starts[after] = oppositeTwin;
        starts[afterTwin] = opposite;
        Join(edge, beyondTwin);
        Join(twin, beyond);
        Join(after, afterTwin);
    }

    /// <summary>Whether an edge can be turned: the two triangles beside it have no dent together.</summary>
    private bool CanTurn(int edge)
    {
        var (opposite, oppositeTwin) = (Opposite(edge), Opposite(twins[edge]));
        return Side(opposite, starts[edge], oppositeTwin) > 0 && Side(oppositeTwin, EndOf(edge), opposite) > 0;
    }

    /// <summary>Whether the corner beyond an edge lies inside the circle through the triangle on this side.</summary>
    private bool IsPointed(int edge)
    {
        var beyond = points[Opposite(twins[edge])];
        var a = points[starts[edge]] - beyond;
        var b = points[EndOf(edge)] - beyond;
        var c = points[Opposite(edge)] - beyond;
        return (Corner.Dot(a, a) * Corner.Side(default, b, c)) - (Corner.Dot(b, b) * Corner.Side(default, a, c))
            + (Corner.Dot(c, c) * Corner.Side(default, a, b)) > 0;
    }

    private bool IsKept(int edge) => kept.Contains((starts[edge], EndOf(edge))) || kept.Contains((EndOf(edge), starts[edge]));

    /// <summary>Turns edges until no triangle can be less pointed.</summary>
    private void Improve(IEnumerable<int> edges)
    {
        var open = new Stack<int>(edges);
        while (open.TryPop(out var edge))
        {
            if (twins[edge] < 0 || IsKept(edge) || !IsPointed(edge))
            {
                continue;
            }

            var twin = twins[edge];
            Turn(edge);
            open.Push(edge);
            open.Push(Before(edge));
            open.Push(twin);
            open.Push(Before(twin));
        }
    }

    /// <summary>Turns all edges that cross the way from one point to another, until there is an edge along it.</summary>
    private void Keep(int from, int to)
    {
        // Edges are remembered by their ends, as turning one renumbers its neighbours.
        var crossing = new Queue<(int From, int To)>();
        for (var edge = 0; edge < starts.Count; edge++)
        {
            if (twins[edge] > edge)
            {
                EnqueueIfCrossing(edge);
            }
        }

        while (crossing.TryDequeue(out var ends))
        {
            var edge = Find(ends);
            if (!CanTurn(edge))
            {
                crossing.Enqueue(ends);
                continue;
            }

            Turn(edge);
            EnqueueIfCrossing(After(edge));
        }

        kept.Add((from, to));

        void EnqueueIfCrossing(int edge)
        {
            var (start, end) = (starts[edge], EndOf(edge));
            if (start != from && start != to && end != from && end != to
                && Math.Sign(Side(from, to, start)) * Math.Sign(Side(from, to, end)) < 0
                && Math.Sign(Side(start, end, from)) * Math.Sign(Side(start, end, to)) < 0)
            {
                crossing.Enqueue((start, end));
            }
        }
    }

    private int Find((int From, int To) ends)
    {
        var edge = 0;
        while ((starts[edge], EndOf(edge)) != ends)
        {
            edge++;
        }

        return edge;
    }

    /// <summary>All triangles that can be reached from the inner side of the outline without crossing it.</summary>
    private List<int> FindInside()
    {
        var isInside = new bool[starts.Count / 3];
        var open = new Stack<int>(Enumerable.Range(0, starts.Count).Where(edge => kept.Contains((starts[edge], EndOf(edge)))).Select(edge => edge / 3));
        while (open.TryPop(out var triangle))
        {
            if (isInside[triangle])
            {
                continue;
            }

            isInside[triangle] = true;
            for (var edge = triangle * 3; edge < (triangle + 1) * 3; edge++)
            {
                if (!IsKept(edge) && twins[edge] >= 0)
                {
                    open.Push(twins[edge] / 3);
                }
            }
        }

        return [.. Enumerable.Range(0, starts.Count).Where(edge => isInside[edge / 3]).Select(edge => starts[edge] - 4)];
    }
}
