using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>
/// Sorts the floors that a vehicle's middle can reach into regions, each a piece of one plane, and draws their outlines. What two regions share is one chain of corners, so their triangles meet without gaps.
/// </summary>
internal sealed class Outlines
{
    /// <summary>A stretch of outline between two places where the neighbour changes.</summary>
    public sealed class Chain { public required int[] Points; public int[] Kept = []; public float Tolerance; }

    public sealed record Region(Vector3 Point, Vector3 Normal, List<List<Piece>> Loops)
    {
        public float HeightAt(Vector2 p) => Point.Y - (((Normal.X * (p.X - Point.X)) + (Normal.Z * (p.Y - Point.Z))) / Normal.Y);
    }

    /// <summary>A chain as a region goes along it.</summary>
    public readonly record struct Piece(Chain Chain, bool IsForward)
    {
        public IEnumerable<int> Corners => IsForward ? Chain.Kept[..^1] : Chain.Kept[1..].Reverse();
    }

    /// <summary>How far outlines may be off.</summary>
    private const float Tolerance = 0.15f;

    private readonly HeightField field;
    private readonly int stride;                               // points in a row; outlines use whole numbers of half cells
    public readonly List<Region> Regions = [];
    private readonly Dictionary<(int, int, int, int), Chain> chains = [];

    public Outlines(HeightField field)
    {
        this.field = field;
        stride = (field.Width * 2) + 1;
        Grow();
        for (var r = 0; r < Regions.Count; r++)
        {
            RemovePinches(r);
        }

        for (var r = 0; r < Regions.Count; r++)
        {
            Trace(r);
        }

        foreach (var c in chains.Values) { c.Tolerance = Tolerance / HeightField.Cell * 2; Simplify(c); }
        while (Regions.Count(Untangle) > 0) { }
    }

    public Vector2 At(int corner) => field.Origin + (new Vector2(corner % stride, corner / stride) * (HeightField.Cell / 2));
    public (int x, int z) Grid(int corner) => (corner % stride, corner / stride);

    // ---- regions

    private void Grow()
    {
        const float off = 0.1f;                        // how far a floor may lie off its region's plane
        var floors = field.Floors;
        var queue = new Queue<int>();
        for (var pass = 0; pass < 2; pass++)           // level ground first: the foot of a ramp belongs to it
        {
            for (var seed = 0; seed < floors.Length; seed++)
            {
                if (floors[seed].Region >= 0 || floors[seed].Clearance < AgentSize.Radius || pass == 0 && floors[seed].Normal.Y < 0.9999f)
                {
                    continue;
                }

                var at = field.CentreOf(floors[seed].Column);
                var region = new Region(new(at.X, floors[seed].Y, at.Y), floors[seed].Normal, []);
                floors[seed].Region = Regions.Count;
                queue.Enqueue(seed);
                while (queue.TryDequeue(out var f))
                {
                    for (var d = 0; d < 4; d++)
                    {
                        if (field.Next[(f * 4) + d] is not (>= 0 and var n))
                        {
                            continue;
                        }

                        ref var next = ref floors[n];
                        if (next.Region >= 0 || next.Clearance < AgentSize.Radius)
                        {
                            continue;
                        }

                        if (MathF.Abs(region.HeightAt(field.CentreOf(next.Column)) - next.Y) > off)
                        {
                            continue;
                        }

                        next.Region = Regions.Count;
                        queue.Enqueue(n);
                    }
                }

                Regions.Add(region);
            }
        }
    }

    private int Across(int floor, int direction, int region) => field.Next[(floor * 4) + direction] is >= 0 and var n && field.Floors[n].Region == region ? n : -1;

    /// <summary>Where two cells of a region touch at a corner only, its outline would cross itself there: one of them goes.</summary>
    private void RemovePinches(int region)
    {
        for (var again = true; again;)
        {
            again = false;
            var cells = new HashSet<int>();
            for (var f = 0; f < field.Floors.Length; f++)
            {
                if (field.Floors[f].Region == region)
                {
                    cells.Add(field.Floors[f].Column);
                }
            }

            for (var f = 0; f < field.Floors.Length; f++)
            {
                if (field.Floors[f].Region != region)
                {
                    continue;
                }

                var c = field.Floors[f].Column;
                foreach (var dx in (ReadOnlySpan<int>)[-1, 1])
                {
                    if (cells.Contains(c + field.Width + dx) && !cells.Contains(c + field.Width) && !cells.Contains(c + dx))
                    {
                        field.Floors[f].Region = -1;
                        cells.Remove(c);
                        again = true;
                        break;
                    }
                }
            }
        }
    }

    // ---- outlines

    private void Trace(int region)
    {
        // Each cell side towards something else, with the region on its left.
        var sides = new SortedDictionary<int, (int to, int other)>();
        for (var f = 0; f < field.Floors.Length; f++)
        {
            if (field.Floors[f].Region != region)
            {
                continue;
            }

            int x = field.Floors[f].Column % field.Width, z = field.Floors[f].Column / field.Width, c = (z * 2 * stride) + (x * 2), up = 2 * stride;
            for (var d = 0; d < 4; d++)
            {
                if (Across(f, d, region) >= 0)
                {
                    continue;
                }

                var n = field.Next[(f * 4) + d];
                var other = n < 0 ? -1 : field.Floors[n].Region;
                var (from, to) = d switch { 0 => (c, c + 2), 1 => (c + 2, c + 2 + up), 2 => (c + 2 + up, c + up), _ => (c + up, c) };
                sides.Add(from, (to, other));
            }
        }
        while (sides.Count > 0)
        {
            var loop = new List<(int corner, int other)>();
            for (var at = sides.First().Key; sides.Remove(at, out var side); at = side.to)
            {
                loop.Add((at, side.other));
            }

            Regions[region].Loops.Add(Split(region, loop));
        }
    }

    private List<Piece> Split(int region, List<(int corner, int other)> loop)
    {
        var n = loop.Count;
        var starts = Enumerable.Range(0, n).Where(i => loop[i].other != loop[(i + n - 1) % n].other).ToList();
        if (starts.Count == 0)
        {
            starts.Add(loop.FindIndex(l => l.corner == loop.Min(m => m.corner)));
        }

        var result = new List<Piece>();
        for (var s = 0; s < starts.Count; s++)
        {
            int from = starts[s], length = s + 1 < starts.Count ? starts[s + 1] - from : starts[0] + n - from;
            var points = Enumerable.Range(from, length + 1).Select(i => loop[i % n].corner).ToArray();
            // Both regions must find the same chain, so it always runs from its smaller end.
            var forward = (points[0], points[1]).CompareTo((points[^1], points[^2])) < 0;
            if (!forward)
            {
                Array.Reverse(points);
            }

            points = Smooth(points);
            var other = loop[from].other;
            var key = (Math.Min(region, other), Math.Max(region, other), points[0], points[1]);
            if (!chains.TryGetValue(key, out var chain))
            {
                chains[key] = chain = new() { Points = points };
            }

            result.Add(new Piece(chain, forward));
        }
        return result;
    }

    /// <summary>Through the middles of the cell sides, slanting walls are straight instead of stairs; real corners stay.</summary>
    private static int[] Smooth(int[] points)
    {
        var smooth = new List<int> { points[0] };
        for (var i = 1; i < points.Length; i++)
        {
            smooth.Add((points[i - 1] + points[i]) / 2);
            if (i >= 4 && i + 4 < points.Length && Run(i, -1) && Run(i, 1) && points[i] - points[i - 1] != points[i + 1] - points[i])
            {
                smooth.Add(points[i]);
            }
        }
        return [.. smooth, points[^1]];

        bool Run(int i, int way) => points[i + (4 * way)] - points[i] == 4 * (points[i + way] - points[i]);
    }

    private void Simplify(Chain chain)
    {
        var p = chain.Points;
        var keep = new SortedSet<int> { 0, p.Length - 1 };
        if (p[0] == p[^1])                             // a ring: its far side stays as well
        {
            var far = Enumerable.Range(0, p.Length).MaxBy(i => Distance2(p[i], p[0]));
            keep.Add(far);
            Halve(0, far);
            Halve(far, p.Length - 1);
        }
        else
        {
            Halve(0, p.Length - 1);
        }

        chain.Kept = keep.Select(i => p[i]).ToArray();

        void Halve(int a, int b)
        {
            var (worst, at) = (chain.Tolerance, -1);
            for (var i = a + 1; i < b; i++)
            {
                if (Off(p[i], p[a], p[b]) is var off && off > worst)
                {
                    (worst, at) = (off, i);
                }
            }

            if (at < 0)
            {
                return;
            }

            keep.Add(at);
            Halve(a, at);
            Halve(at, b);
        }
    }

    private float Distance2(int a, int b) { var (ax, az) = Grid(a); var (bx, bz) = Grid(b); return ((ax - bx) * (ax - bx)) + ((az - bz) * (az - bz)); }

    private float Off(int p, int a, int b)
    {
        var (px, pz) = Grid(p); var (ax, az) = Grid(a); var (bx, bz) = Grid(b);
        Vector2 d = new(bx - ax, bz - az), v = new(px - ax, pz - az);
        var t = d == default ? 0 : Math.Clamp(Vector2.Dot(v, d) / d.LengthSquared(), 0, 1);
        return (v - (d * t)).Length();
    }

    /// <summary>Where simplified outlines of a region touch or cross, the chains involved are drawn more exactly.</summary>
    private bool Untangle(Region region)
    {
        var edges = new List<(int a, int b, Chain chain)>();
        foreach (var loop in region.Loops)
        {
            foreach (var (chain, _) in loop)
            {
                for (var i = 0; i + 1 < chain.Kept.Length; i++)
                {
                    edges.Add((chain.Kept[i], chain.Kept[i + 1], chain));
                }
            }
        }

        var tangled = new HashSet<Chain>();
        for (var i = 0; i < edges.Count; i++)
        {
            for (var j = i + 1; j < edges.Count; j++)
            {
                if (Meet(edges[i].a, edges[i].b, edges[j].a, edges[j].b)) { tangled.Add(edges[i].chain); tangled.Add(edges[j].chain); }
            }
        }

        tangled.RemoveWhere(c => c.Tolerance == 0);
        foreach (var c in tangled) { c.Tolerance = c.Tolerance < 0.3f ? 0 : c.Tolerance / 2; Simplify(c); }
        return tangled.Count > 0;
    }

    private bool Meet(int a, int b, int c, int d)
    {
        if (a == c || a == d || b == c || b == d)
        {
            var shared = a == c || a == d ? a : b;
            int p = shared == a ? b : a, q = shared == c ? d : c;
            var (sx, sz) = Grid(shared); var (px, pz) = Grid(p); var (qx, qz) = Grid(q);
            return Side(shared, p, q) == 0 && ((px - sx) * (qx - sx)) + ((pz - sz) * (qz - sz)) > 0;
        }
        var (ax, az) = Grid(a); var (bx, bz) = Grid(b); var (cx, cz) = Grid(c); var (dx, dz) = Grid(d);
        if (Math.Max(ax, bx) < Math.Min(cx, dx) || Math.Max(cx, dx) < Math.Min(ax, bx) || Math.Max(az, bz) < Math.Min(cz, dz) || Math.Max(cz, dz) < Math.Min(az, bz))
        {
            return false;
        }

        return Math.Sign(Side(a, b, c)) * Math.Sign(Side(a, b, d)) <= 0 && Math.Sign(Side(c, d, a)) * Math.Sign(Side(c, d, b)) <= 0;
    }

    /// <summary>Positive when c lies to the left of a to b; exact, as corners are whole numbers.</summary>
    public long Side(int a, int b, int c)
    {
        var (ax, az) = Grid(a); var (bx, bz) = Grid(b); var (cx, cz) = Grid(c);
        return ((long)(bx - ax) * (cz - az)) - ((long)(cx - ax) * (bz - az));
    }
}
