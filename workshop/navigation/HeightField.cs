/*
 * Cuts convex solids, given as triangle lists, into vertical intervals on a square grid, and
 * derives from them where a vehicle can stand. The constructor does all the work, and its order
 * matters: the bounds fix the grid, Rasterise yields intervals in solid order, a counting sort
 * groups them by column, FindFloors picks the usable tops, Next links these sideways, and
 * MeasureClearance spreads distances along those links. Afterwards callers read the arrays or look
 * up columns. Positions on the grid are Vector2, whose Y holds the world's z.
 */
using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>
/// The level as upright columns. A convex solid fills exactly one interval of a column, so no column has to guess
/// what is inside and what is outside; a floor is the top of an interval with room for a vehicle above it.
/// </summary>
internal sealed class HeightField
{
    /// <summary>
    /// Low and High bound the solid within the cell, while Top is the height of its upper face near
    /// the cell's centre. Normal stays zero if no face points upwards enough.
    /// </summary>
    public struct Interval { public int Column; public float Low, High, Top; public Vector3 Normal; }
    public struct Floor { public int Column; public float Y; public Vector3 Normal; public float Clearance; public int Region; }

    public const float Cell = 0.25f;

    public readonly Vector2 Origin;
    public readonly int Width, Depth;
    public readonly Interval[] Intervals;
    /// <summary>
    /// Both have one entry more than there are columns: column c owns the entries from First[c] up
    /// to, but without, First[c + 1].
    /// </summary>
    public readonly int[] FirstInterval, FirstFloor;
    public readonly Floor[] Floors;
    public readonly int[] Next;                       // four a floor: -z, +x, +z, -x; -1 where a wall or a ledge is

    /// <summary>
    /// In turning order, so (d + 1) % 4 is at a right angle to d. Next uses the same order.
    /// </summary>
    public static readonly int[] StepX = [0, 1, 0, -1], StepZ = [-1, 0, 1, 0];

    public HeightField(IReadOnlyList<Vector3[]> solids)
    {
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        foreach (var s in solids)
        {
            foreach (var c in s) { min = Vector3.Min(min, c); max = Vector3.Max(max, c); }
        }
        // The middle of the world lies on a cell corner: a level that is the same from both sides gets a mesh that is, too.
        int x0 = (int)MathF.Floor(min.X / Cell) - 1, z0 = (int)MathF.Floor(min.Z / Cell) - 1;
        // The spare cell on each side keeps Across within the grid even for a corner exactly on
        // the far bound. With x from -1.1 to 1.1, x0 is -6, Origin.X is -1.5 and Width is 12.
        Origin = new Vector2(x0, z0) * Cell;
        Width = (int)MathF.Ceiling(max.X / Cell) + 1 - x0;
        Depth = (int)MathF.Ceiling(max.Z / Cell) + 1 - z0;

        var found = new List<Interval>();
        scratch = new Interval[Width * Depth];
        foreach (var s in solids)
        {
            Rasterise(s, found);
        }

        scratch = [];

        // Counts go one place further on, so that the running sum turns them into starts: 2, 0 and
        // 3 intervals give 0, 2, 0, 3 and then 0, 2, 2, 5.
        FirstInterval = new int[(Width * Depth) + 1];
        foreach (var i in found)
        {
            FirstInterval[i.Column + 1]++;
        }

        for (var i = 0; i < Width * Depth; i++)
        {
            FirstInterval[i + 1] += FirstInterval[i];
        }

        Intervals = new Interval[found.Count];
        // A copy, because its entries move on as intervals are placed. Those of one column keep
        // the order of the solids, by which FindFloors settles ties.
        var fill = FirstInterval.ToArray();
        foreach (var i in found)
        {
            Intervals[fill[i.Column]++] = i;
        }

        (Floors, FirstFloor) = FindFloors();
        // FloorAt reads Floors and FirstFloor, so both must be assigned by now.
        Next = new int[Floors.Length * 4];
        for (var f = 0; f < Floors.Length; f++)
        {
            for (var d = 0; d < 4; d++)
            {
                Next[(f * 4) + d] = FloorAt((Floors[f].Column % Width) + StepX[d], (Floors[f].Column / Width) + StepZ[d], Floors[f].Y, AgentSize.Step);
            }
        }

        MeasureClearance();
    }

    public ReadOnlySpan<Interval> SolidsAt(int column) => Intervals.AsSpan(FirstInterval[column]..FirstInterval[column + 1]);

    public Vector2 CentreOf(int column) => Origin + (new Vector2((column % Width) + 0.5f, (column / Width) + 0.5f) * Cell);

    public int ColumnAt(Vector3 p)
    {
        // Floor, not a bare cast: a cast rounds towards zero and would put a point just outside
        // the grid into cell 0.
        int x = (int)MathF.Floor((p.X - Origin.X) / Cell), z = (int)MathF.Floor((p.Z - Origin.Y) / Cell);
        return x < 0 || z < 0 || x >= Width || z >= Depth ? -1 : (z * Width) + x;
    }

    private int FloorAt(int x, int z, float y, float within)
    {
        if (x < 0 || z < 0 || x >= Width || z >= Depth)
        {
            return -1;
        }

        // Takes the first floor within reach in list order, not the closest one.
        for (var f = FirstFloor[(z * Width) + x]; f < FirstFloor[(z * Width) + x + 1]; f++)
        {
            if (MathF.Abs(Floors[f].Y - y) <= within)
            {
                return f;
            }
        }

        return -1;
    }

    // ---- solids to intervals

    private Interval[] scratch;

    /// <summary>
    /// Expects three corners per triangle, in either winding, and adds at most one interval per
    /// column.
    /// </summary>
    private void Rasterise(Vector3[] corners, List<Interval> found)
    {
        Vector3 min = new(float.MaxValue), max = new(float.MinValue), middle = default;
        // The average of the corners of a convex solid lies inside it, which later tells the outer
        // side of each triangle.
        foreach (var c in corners) { min = Vector3.Min(min, c); max = Vector3.Max(max, c); middle += c / corners.Length; }
        int x0 = Across(min.X, Origin.X), x1 = Across(max.X, Origin.X), z0 = Across(min.Z, Origin.Y), z1 = Across(max.Z, Origin.Y);
        for (var z = z0; z <= z1; z++)
        {
            for (var x = x0; x <= x1; x++)
            {
                // Only the solid's own box is reset. What earlier solids left elsewhere does no
                // harm, as the last loop reads the same box.
                scratch[(z * Width) + x] = new() { Column = (z * Width) + x, Low = float.MaxValue, High = float.MinValue, Top = float.MinValue };
            }
        }

        // Each cut adds at most one corner to a convex polygon, so four cuts make at most 7 of 3.
        // Row must outlive the loop over x, whereas half is free again once row is filled.
        Span<Vector3> triangle = stackalloc Vector3[3], row = stackalloc Vector3[8], cell = stackalloc Vector3[8], half = stackalloc Vector3[8];
        const float touch = 0.002f;                   // what only touches a cell is not in it
        for (var t = 0; t < corners.Length; t += 3)
        {
            corners.AsSpan(t, 3).CopyTo(triangle);
            var normal = Vector3.Normalize(Vector3.Cross(triangle[1] - triangle[0], triangle[2] - triangle[0]));
            // A triangle without area has no direction, and normalising its zero cross product
            // gives NaN.
            if (float.IsNaN(normal.X))
            {
                continue;
            }

            if (Vector3.Dot(normal, triangle[0] - middle) < 0)
            {
                normal = -normal;
            }

            int fromZ = Across(MathF.Min(triangle[0].Z, MathF.Min(triangle[1].Z, triangle[2].Z)), Origin.Y);
            int toZ = Across(MathF.Max(triangle[0].Z, MathF.Max(triangle[1].Z, triangle[2].Z)), Origin.Y);
            for (var z = fromZ; z <= toZ; z++)
            {
                var low = Origin.Y + (z * Cell);
                var n = Cut(triangle, half, 2, low + touch, 1);
                n = Cut(half[..n], row, 2, low + Cell - touch, -1);
                if (n == 0)
                {
                    continue;
                }

                // The strip's own extent in x, often narrower than the triangle's, spares cells
                // that a slanted triangle misses in this row.
                float fromX = row[0].X, toX = fromX;
                for (var i = 1; i < n; i++) { fromX = MathF.Min(fromX, row[i].X); toX = MathF.Max(toX, row[i].X); }
                for (int x = Across(fromX, Origin.X), end = Across(toX, Origin.X); x <= end; x++)
                {
                    var left = Origin.X + (x * Cell);
                    var m = Cut(row[..n], half, 0, left + touch, 1);
                    m = Cut(half[..m], cell, 0, left + Cell - touch, -1);
                    if (m == 0)
                    {
                        continue;
                    }

                    float bottom = cell[0].Y, top = bottom;
                    for (var i = 1; i < m; i++) { bottom = MathF.Min(bottom, cell[i].Y); top = MathF.Max(top, cell[i].Y); }
                    ref var s = ref scratch[(z * Width) + x];
                    // Sides and undersides count here too; being convex, the solid fills
                    // everything between the two extremes.
                    s.Low = MathF.Min(s.Low, bottom);
                    s.High = MathF.Max(s.High, top);
                    // Steeper than about 87 degrees, or facing down: no top to stand on, and the
                    // division below would blow up near zero.
                    if (normal.Y < 0.05f)
                    {
                        continue;
                    }

                    // Solves the triangle's plane for y at the cell's centre. With a corner at the
                    // origin, normal (-0.6, 0.8, 0) and a centre at x = 0.125, that is 0.094.
                    var atCentre = triangle[0].Y - (((normal.X * (left + (Cell / 2) - triangle[0].X)) + (normal.Z * (low + (Cell / 2) - triangle[0].Z))) / normal.Y);
                    // The piece may not reach the centre, where the extended plane could lie
                    // beyond the solid.
                    atCentre = Math.Clamp(atCentre, bottom, top);
                    if (atCentre > s.Top) { s.Top = atCentre; s.Normal = normal; }
                }
            }
        }
        for (var z = z0; z <= z1; z++)
        {
            for (var x = x0; x <= x1; x++)
            {
                // High is untouched where the box, but no triangle, covers the cell.
                if (scratch[(z * Width) + x] is { High: > float.MinValue } s)
                {
                    // With steep faces only, High stands in for the top, so that the interval
                    // still blocks floors beneath it.
                    found.Add(s.Top == float.MinValue ? s with { Top = s.High } : s);
                }
            }
        }
    }

    private int Across(float at, float origin) => (int)MathF.Floor((at - origin) / Cell);

    /// <summary>The part of a convex polygon on one side of an axis-aligned plane.</summary>
    private static int Cut(ReadOnlySpan<Vector3> polygon, Span<Vector3> result, int axis, float at, float side)
    {
        var n = 0;
        for (var i = 0; i < polygon.Length; i++)
        {
            Vector3 a = polygon[i], b = polygon[i + 1 == polygon.Length ? 0 : i + 1];
            // Side 1 keeps what is at or beyond the plane, -1 what is at or before it. Both
            // distances are positive on the kept side.
            float da = (a[axis] - at) * side, db = (b[axis] - at) * side;
            if (da >= 0)
            {
                result[n++] = a;
            }

            if (da >= 0 != db >= 0)
            {
                // The edge crosses the plane, so da and db differ and the divisor isn't zero. With
                // da = 1 and db = -3 the new corner lies a quarter of the way to b.
                result[n++] = a + ((b - a) * (da / (da - db)));
            }
        }
        return n;
    }

    // ---- intervals to floors

    private (Floor[], int[]) FindFloors()
    {
        var floors = new List<Floor>();
        var first = new int[(Width * Depth) + 1];
        var flat = MathF.Cos(AgentSize.Slope * MathF.PI / 180);
        for (var column = 0; column < Width * Depth; column++)
        {
            var here = Intervals.AsSpan(FirstInterval[column], FirstInterval[column + 1] - FirstInterval[column]);
            for (var i = 0; i < here.Length; i++)
            {
                if (here[i].Normal.Y < flat)
                {
                    continue;
                }

                var y = here[i].Top;
                var free = true;
                for (var j = 0; j < here.Length && free; j++)
                {
                    // Solids with lower tops can't be in the way. Of two tops within a centimetre
                    // the later one is blocked by the earlier, so the pair yields one floor, not
                    // two.
                    if (j != i && (here[j].Top > y + 0.01f || j < i && here[j].Top > y - 0.01f))
                    {
                        // Fails as well when the other solid begins below y, which drops tops
                        // buried inside it.
                        free = here[j].Low >= y + AgentSize.Height;
                    }
                }

                if (!free)
                {
                    continue;
                }

                floors.Add(new() { Column = column, Y = y, Normal = here[i].Normal, Region = -1 });
            }
            // Set for columns without floors too, which makes their range empty.
            first[column + 1] = floors.Count;
        }
        return (floors.ToArray(), first);
    }

    /// <summary>How far each floor is from the nearest wall or ledge: every floor hands its nearest one on to its neighbours.</summary>
    private void MeasureClearance()
    {
        const float far = 6;
        var nearest = new Vector2[Floors.Length];
        var queue = new PriorityQueue<int, float>(Floors.Length);
        for (var f = 0; f < Floors.Length; f++)
        {
            Floors[f].Clearance = far;
            for (var d = 0; d < 4; d++)
            {
                if (Next[(f * 4) + d] < 0)
                {
                    // The border point is the centre of the missing neighbour's cell. Offer takes
                    // off half a cell, so a floor right beside it gets 0.125.
                    Offer(f, CentreOf(Floors[f].Column) + (new Vector2(StepX[d], StepZ[d]) * Cell));
                }
            }
        }
        while (queue.TryDequeue(out var f, out var distance))
        {
            // Offer queues a floor again when it improves and leaves the old entry in. One queued
            // at 0.6 and then at 0.4 is skipped when 0.6 comes up.
            if (distance > Floors[f].Clearance)
            {
                continue;
            }

            for (var d = 0; d < 4; d++)
            {
                if (Next[(f * 4) + d] is not (>= 0 and var n))
                {
                    continue;
                }

                Offer(n, nearest[f]);
                // A straight step and then a turn reach each of the four diagonals once, provided
                // both links exist.
                if (Next[(n * 4) + ((d + 1) % 4)] is >= 0 and var corner)
                {
                    Offer(corner, nearest[f]);
                }
            }
        }

        void Offer(int floor, Vector2 border)
        {
            // Measured straight to the border point rather than summed along the steps, so detours
            // on the grid don't add up.
            var distance = Vector2.Distance(CentreOf(Floors[floor].Column), border) - (Cell / 2);
            // Only a real improvement is queued, which lets the spreading end; at the cap of 6 it
            // stops by itself.
            if (distance >= Floors[floor].Clearance)
            {
                return;
            }

            Floors[floor].Clearance = distance;
            nearest[floor] = border;
            queue.Enqueue(floor, distance);
        }
    }
}
