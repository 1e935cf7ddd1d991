namespace Zell.Clankers.Workshop;

/// <summary>
/// Fills an outline with holes with triangles: Delaunay, but with every edge of the outline kept. All on whole
/// numbers, so nothing is ever "nearly" on a line.
/// </summary>
internal sealed class Delaunay
{
    private readonly List<(long x, long z)> points = [];
    private readonly List<int> start = [], twin = [];          // three half-edges a triangle
    private readonly HashSet<(int, int)> kept = [];

    private static int After(int h) => h % 3 == 2 ? h - 2 : h + 1;
    private static int Before(int h) => h % 3 == 0 ? h + 2 : h - 1;

    /// <param name="loops">Corners with the inside on the left.</param>
    /// <returns>Three indices into the corners of all loops, one after the other, a triangle.</returns>
    public static List<int> Fill(List<List<(int x, int z)>> loops)
    {
        var t = new Delaunay();
        var all = loops.SelectMany(l => l).ToList();
        long x0 = all.Min(p => p.x) - 9, x1 = all.Max(p => p.x) + 9, z0 = all.Min(p => p.z) - 9, z1 = all.Max(p => p.z) + 9;
        t.points.AddRange([(x0, z0), (x1, z0), (x1, z1), (x0, z1)]);
        t.start.AddRange([0, 1, 2, 0, 2, 3]);
        t.twin.AddRange([-1, -1, 3, 2, -1, -1]);
        foreach (var p in all)
        {
            t.Insert(p);
        }

        var first = 4;
        foreach (var loop in loops)
        {
            for (var i = 0; i < loop.Count; i++)
            {
                t.Keep(first + i, first + ((i + 1) % loop.Count));
            }

            first += loop.Count;
        }
        t.Improve(Enumerable.Range(0, t.start.Count));
        return t.Inside();
    }

    private long Side(int a, int b, int c) => ((points[b].x - points[a].x) * (points[c].z - points[a].z)) - ((points[c].x - points[a].x) * (points[b].z - points[a].z));

    private void Insert((long, long) p)
    {
        points.Add(p);
        int v = points.Count - 1, t = 0;
        while (Side(start[t], start[t + 1], v) < 0 || Side(start[t + 1], start[t + 2], v) < 0 || Side(start[t + 2], start[t], v) < 0)
        {
            t += 3;
        }
        // Three triangles in place of one. If the point lies on an edge, one of them is flat until the next turn of an edge.
        int a = start[t], b = start[t + 1], c = start[t + 2], ab = twin[t], bc = twin[t + 1], ca = twin[t + 2], n = start.Count;
        start.AddRange([b, c, v, c, a, v]);
        twin.AddRange([-1, -1, -1, -1, -1, -1]);
        start[t + 2] = v;
        Join(t, ab); Join(n, bc); Join(n + 3, ca);
        Join(t + 1, n + 2); Join(n + 1, n + 5); Join(n + 4, t + 2);
        Improve([t, n, n + 3]);
    }

    private void Join(int h, int other) { twin[h] = other; if (other >= 0)
        {
            twin[other] = h;
        }
    }

    /// <summary>Turns an edge within the two triangles beside it. Afterwards the new edge is the one after h.</summary>
    private void Turn(int h)
    {
        int g = twin[h], a = start[Before(h)], b = start[Before(g)];
        int h1 = After(h), g1 = After(g);
        int outH1 = twin[h1], outG1 = twin[g1];
        start[h1] = b; start[g1] = a;                  // the corner each triangle gives up goes to the other
        Join(h, outG1); Join(g, outH1); Join(h1, g1);
    }

    private bool Convex(int h)
    {
        int x = start[h], y = start[After(h)], a = start[Before(h)], b = start[Before(twin[h])];
        return Side(a, x, b) > 0 && Side(b, y, a) > 0;
    }

    /// <summary>Whether the corner beyond an edge lies inside the circle through the triangle on this side.</summary>
    private bool Encroached(int h)
    {
        var d = points[start[Before(twin[h])]];
        var (ax, az) = (points[start[h]].x - d.x, points[start[h]].z - d.z);
        var (bx, bz) = (points[start[After(h)]].x - d.x, points[start[After(h)]].z - d.z);
        var (cx, cz) = (points[start[Before(h)]].x - d.x, points[start[Before(h)]].z - d.z);
        return (((ax * ax) + (az * az)) * ((bx * cz) - (cx * bz))) - (((bx * bx) + (bz * bz)) * ((ax * cz) - (cx * az))) + (((cx * cx) + (cz * cz)) * ((ax * bz) - (bx * az))) > 0;
    }

    private bool IsKept(int h) => kept.Contains((start[h], start[After(h)])) || kept.Contains((start[After(h)], start[h]));

    private void Improve(IEnumerable<int> edges)
    {
        var queue = new Stack<int>(edges);
        while (queue.TryPop(out var h))
        {
            if (twin[h] < 0 || IsKept(h) || !Encroached(h))
            {
                continue;
            }

            var g = twin[h];
            Turn(h);
            foreach (var e in (ReadOnlySpan<int>)[h, Before(h), g, Before(g)])
            {
                queue.Push(e);
            }
        }
    }

    private void Keep(int a, int b)
    {
        var crossing = new Queue<(int, int)>();        // by their ends: turning an edge renumbers its neighbours
        for (var h = 0; h < start.Count; h++)
        {
            if (twin[h] > h && Crosses(start[h], start[After(h)]))
            {
                crossing.Enqueue((start[h], start[After(h)]));
            }
        }

        while (crossing.TryDequeue(out var edge))
        {
            var h = Find(edge);
            if (!Convex(h)) { crossing.Enqueue(edge); continue; }
            Turn(h);
            h = After(h);
            if (Crosses(start[h], start[After(h)]))
            {
                crossing.Enqueue((start[h], start[After(h)]));
            }
        }
        kept.Add((a, b));

        bool Crosses(int p, int q) => p != a && p != b && q != a && q != b
            && Math.Sign(Side(a, b, p)) * Math.Sign(Side(a, b, q)) < 0 && Math.Sign(Side(p, q, a)) * Math.Sign(Side(p, q, b)) < 0;
    }

    private int Find((int from, int to) edge)
    {
        for (var h = 0; ; h++)
        {
            if (start[h] == edge.from && start[After(h)] == edge.to)
            {
                return h;
            }
        }
    }

    private List<int> Inside()
    {
        var inside = new bool[start.Count / 3];
        var open = new Stack<int>();
        for (var h = 0; h < start.Count; h++)
        {
            if (kept.Contains((start[h], start[After(h)])))
            {
                open.Push(h / 3);
            }
        }

        while (open.TryPop(out var t))
        {
            if (inside[t])
            {
                continue;
            }

            inside[t] = true;
            for (var h = t * 3; h < (t * 3) + 3; h++)
            {
                if (!IsKept(h) && twin[h] >= 0)
                {
                    open.Push(twin[h] / 3);
                }
            }
        }
        return Enumerable.Range(0, start.Count).Where(h => inside[h / 3]).Select(h => start[h] - 4).ToList();
    }
}
