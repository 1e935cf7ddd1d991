/*
 * Answers whether a ray meets any triangle within its reach, and whether anything near a point
 * rises above its surface. The constructor stores the triangles, and Split sorts them in place
 * into a binary tree of boxes, cut where FindBorder finds it cheapest. Both queries walk that tree
 * from node 0 with a stack of their own and skip each box that cannot matter. Nothing is written
 * after construction, which is what lets Shade.Bake ask from parallel loops.
 */
using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>Boxes around boxes around triangles: tells quickly whether a ray hits anything.</summary>
internal sealed class TriangleTree
{
    private const int TrianglesInLeaf = 4;
    private const int Slices = 12;
    /// <summary>
    /// Whatever rises no more than this above a point's plane counts as level with it, so a flat
    /// neighbour doesn't pass for something that takes light.
    /// </summary>
    private const float Flush = 0.002f;

    private readonly Triangle[] triangles;
    /// <summary>
    /// Begins with an empty slot for the root, which Split(0, ...) fills in.
    /// </summary>
    private readonly List<Node> nodes = [default];

    /// <summary>
    /// Needs at least one triangle, since a Count of 0 marks a node with children. Three indices in
    /// a row make a triangle.
    /// </summary>
    public TriangleTree(IReadOnlyList<Vector3> points, IReadOnlyList<int> indices)
    {
        triangles = new Triangle[indices.Count / 3];
        for (var i = 0; i < triangles.Length; i++)
        {
            var corner = points[indices[3 * i]];
            triangles[i] = new Triangle(corner, points[indices[3 * i + 1]] - corner, points[indices[3 * i + 2]] - corner);
        }

        Split(0, 0, triangles.Length);
        Nodes = [.. nodes];
    }

    private Node[] Nodes { get; }

    /// <summary>
    /// Stops at the first hit found, which need not be the nearest. Reach is counted in lengths of
    /// direction, so it is a true distance only for a unit vector.
    /// </summary>
    public bool IsHit(Vector3 from, Vector3 direction, float reach)
    {
        var inverse = Vector3.One / direction;
        Span<int> open = stackalloc int[128];
        var count = 1;
        open[0] = 0;
        while (count > 0)
        {
            ref readonly var node = ref Nodes[open[--count]];
            // Per axis, the shares of the way at which the ray crosses the box's two planes. A
            // negative direction swaps them, hence the Min and Max that follow.
            var (near, far) = ((node.Min - from) * inverse, (node.Max - from) * inverse);
            var (enter, leave) = (Vector3.Min(near, far), Vector3.Max(near, far));
            // The ray is inside the box only between the last entry and the first exit, cut to 0
            // and reach. Entries at 1, 2 and 0 with exits at 5, 4 and 1.5 miss, as 2 is more than
            // 1.5.
            if (MathF.Max(MathF.Max(enter.X, enter.Y), MathF.Max(enter.Z, 0))
                > MathF.Min(MathF.Min(leave.X, leave.Y), MathF.Min(leave.Z, reach)))
            {
                continue;
            }

            if (node.Count == 0)
            {
                open[count++] = node.First;
                open[count++] = node.First + 1;
                continue;
            }

            for (var i = node.First; i < node.First + node.Count; i++)
            {
                if (triangles[i].IsHit(from, direction, reach))
                {
                    return true;
                }
            }
        }

        return false;
    }

    /// <summary>Whether a ray that leaves the point on the normal's side could hit anything.</summary>
    public bool HasAnyAbove(Vector3 point, Vector3 normal, float reach)
    {
        // An inner node takes one entry off and puts two on, so the stack grows by at most one for
        // each level of the tree.
        Span<int> open = stackalloc int[128];
        var count = 1;
        open[0] = 0;
        while (count > 0)
        {
            ref readonly var node = ref Nodes[open[--count]];
            var nearest = Vector3.Clamp(point, node.Min, node.Max);
            // Half the box's size, weighted by the normal's absolute parts, adds up to how far the
            // box rises above its middle. With the normal straight up, a middle 1 below the point
            // and a half height of 1 give 0, which is under Flush, so the box is skipped.
            var (half, middle) = ((node.Max - node.Min) / 2, (node.Max + node.Min) / 2 - point);
            if (Vector3.DistanceSquared(nearest, point) > reach * reach
                || Vector3.Dot(middle, normal) + Vector3.Dot(half, Vector3.Abs(normal)) < Flush)
            {
                continue;
            }

            if (node.Count == 0)
            {
                open[count++] = node.First;
                open[count++] = node.First + 1;
                continue;
            }

            foreach (ref readonly var triangle in triangles.AsSpan(node.First, node.Count))
            {
                // Only the box was held against reach, not the triangle, so true means "perhaps"
                // and Shade still sends its rays.
                if (triangle.IsAbove(point, normal))
                {
                    return true;
                }
            }
        }

        return false;
    }

    /// <summary>
    /// Fills an already reserved node for a range of triangles and reorders only that range, so the
    /// ranges of finished nodes stay valid.
    /// </summary>
    private void Split(int node, int first, int count)
    {
        var own = triangles.AsSpan(first, count);
        var box = Box.Empty;
        var middles = Box.Empty;
        foreach (ref readonly var triangle in own)
        {
            box = box.With(triangle.Bounds);
            middles = middles.With(triangle.Middle);
        }

        // If all middles coincide, no border can part them, and the leaf may hold more than
        // TrianglesInLeaf.
        if (count <= TrianglesInLeaf || middles.Size == Vector3.Zero)
        {
            nodes[node] = new Node(box.Min, box.Max, first, count);
            return;
        }

        var (axis, border) = FindBorder(own, middles);
        var lower = 0;
        for (var i = 0; i < count; i++)
        {
            // Everything before lower lies below the border; a swap brings the next such triangle
            // to the end of that stretch.
            if (own[i].Middle[axis] < border)
            {
                (own[lower], own[i]) = (own[i], own[lower]);
                lower++;
            }
        }

        // Neither child may be empty: it would have a Count of 0 and be read as an inner node.
        // Halving by position also makes sure that the recursion ends.
        if (lower == 0 || lower == count)
        {
            lower = count / 2;
        }

        // Both children are reserved side by side before either is split, because a node stores
        // only the first one's index.
        var child = nodes.Count;
        nodes.AddRange(default, default);
        nodes[node] = new Node(box.Min, box.Max, child, 0);
        Split(child, first, lower);
        Split(child + 1, first + lower, count - lower);
    }

    /// <summary>Where a cut leaves the fewest triangles in the smallest boxes, since a ray seldom meets a small box.</summary>
    private static (int Axis, float Border) FindBorder(ReadOnlySpan<Triangle> triangles, Box middles)
    {
        // If no cut costs less, this border stands. No middle lies below the smallest X, so Split
        // falls back to halving.
        var best = (Axis: 0, Border: middles.Min.X, Cost: float.MaxValue);
        Span<(Box Box, int Count)> slices = stackalloc (Box, int)[Slices];
        Span<float> costBelow = stackalloc float[Slices];
        for (var axis = 0; axis < 3; axis++)
        {
            var width = middles.Size[axis] / Slices;
            if (width <= 0)
            {
                continue;
            }

            slices.Fill((Box.Empty, 0));
            foreach (ref readonly var triangle in triangles)
            {
                // The largest middle gives 12, one past the end, and is put into the last slice.
                ref var slice = ref slices[Math.Min((int)((triangle.Middle[axis] - middles.Min[axis]) / width), Slices - 1)];
                slice = (slice.Box.With(triangle.Bounds), slice.Count + 1);
            }

            var (box, count) = (Box.Empty, 0);
            for (var i = 0; i < Slices - 1; i++)
            {
                (box, count) = (box.With(slices[i].Box), count + slices[i].Count);
                // The cost of all slices before cut i + 1. The pass from the other end adds the
                // slices from the cut upwards, so two passes price all 11 cuts.
                costBelow[i + 1] = count * box.Surface;
            }

            (box, count) = (Box.Empty, 0);
            for (var i = Slices - 1; i > 0; i--)
            {
                (box, count) = (box.With(slices[i].Box), count + slices[i].Count);
                if (costBelow[i] + count * box.Surface < best.Cost)
                {
                    best = (axis, middles.Min[axis] + i * width, costBelow[i] + count * box.Surface);
                }
            }
        }

        return (best.Axis, best.Border);
    }

    /// <param name="First">The first triangle, or without triangles the first of two children.</param>
    private readonly record struct Node(Vector3 Min, Vector3 Max, int First, int Count);

    private readonly record struct Box(Vector3 Min, Vector3 Max)
    {
        /// <summary>
        /// Inside out, so the first With takes over the other bounds unchanged.
        /// </summary>
        public static readonly Box Empty = new(new Vector3(float.MaxValue), new Vector3(float.MinValue));

        public Vector3 Size => Max - Min;

        /// <summary>
        /// Half the real surface, which is enough to compare costs. An empty box must give 0, as
        /// its infinite size times a count of 0 would be NaN.
        /// </summary>
        public float Surface => Min.X > Max.X ? 0 : Size.X * Size.Y + Size.Y * Size.Z + Size.Z * Size.X;

        public Box With(Vector3 point) => new(Vector3.Min(Min, point), Vector3.Max(Max, point));

        public Box With(Box other) => new(Vector3.Min(Min, other.Min), Vector3.Max(Max, other.Max));
    }

    private readonly record struct Triangle(Vector3 Corner, Vector3 First, Vector3 Second)
    {
        public Vector3 Middle => Corner + (First + Second) / 3;

        public Box Bounds => new Box(Corner, Corner).With(Corner + First).With(Corner + Second);

        public bool IsAbove(Vector3 point, Vector3 normal)
        {
            var height = Vector3.Dot(Corner - point, normal);
            return height > Flush || height + Vector3.Dot(First, normal) > Flush || height + Vector3.Dot(Second, normal) > Flush;
        }

        /// <summary>
        /// Solves for the shares u and v along First and Second and for the distance along the ray.
        /// From (0.25, 1, 0.25) straight down onto a corner at the origin with sides along X and Z,
        /// u and v are 0.25 and the distance is 1. Both faces count.
        /// </summary>
        public bool IsHit(Vector3 from, Vector3 direction, float reach)
        {
            var p = Vector3.Cross(direction, Second);
            var determinant = Vector3.Dot(First, p);
            // The ray runs along the triangle's plane, or the triangle has no area; dividing would
            // give useless numbers.
            if (MathF.Abs(determinant) < 1e-9f)
            {
                return false;
            }

            var offset = (from - Corner) / determinant;
            var u = Vector3.Dot(offset, p);
            var q = Vector3.Cross(offset, First);
            var v = Vector3.Dot(direction, q);
            var distance = Vector3.Dot(Second, q);
            return u >= 0 && v >= 0 && u + v <= 1 && distance > 0 && distance < reach;
        }
    }
}
