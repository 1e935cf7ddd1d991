using System.Numerics;
using System.Runtime.Intrinsics;

namespace Zell.Engine.Physics;

/// <summary>Finds, among many boxes that never move, those that lie in some area or on the way of a ray.</summary>
internal sealed class BoundingTree
{
    private const int LeafSize = 4;
    private const int MaxDepth = 64;

    /// <summary>Boxes are so much larger on each side, in metres: rounding must not hide what a ray only just meets.</summary>
    private const float Margin = 0.001f;

    private readonly Node[] nodes;
    private readonly int[] items;

    /// <summary>In the order of the items.</summary>
    private readonly Bounds[] itemBoxes;

    internal BoundingTree(IEnumerable<Bounds> bounds)
    {
        var boxes = bounds.Select(box => box.Grown(Margin)).ToArray();
        items = [.. Enumerable.Range(0, boxes.Length)];
        var list = new List<Node> { default };
        Split(boxes, list, 0, 0, items.Length);
        nodes = [.. list];
        itemBoxes = [.. items.Select(item => boxes[item])];
    }

    /// <summary>Adds the numbers of all boxes that overlap with the area, in rising order.</summary>
    internal void Find(in Bounds area, List<int> found)
    {
        var first = found.Count;
        Span<int> waiting = stackalloc int[MaxDepth];
        var count = 1;
        waiting[0] = 0;
        while (count > 0)
        {
            ref readonly var node = ref nodes[waiting[--count]];
            if (!node.Bounds.Overlaps(area))
            {
                continue;
            }

            if (node.Count == 0)
            {
                waiting[count++] = node.First + 1;
                waiting[count++] = node.First;
                continue;
            }

            for (var index = node.First; index < node.First + node.Count; index++)
            {
                if (itemBoxes[index].Overlaps(area))
                {
                    found.Add(items[index]);
                }
            }
        }

        found.Sort(first, found.Count - first, null);
    }

    internal RayWalk Walk(Vector3 start, Vector3 way) => new(this, start, way);

    /// <summary>Halves the boxes by the middle one along the axis in which they spread most.</summary>
    private void Split(Bounds[] boxes, List<Node> list, int node, int first, int count)
    {
        var bounds = Bounds.Nothing;
        var middles = Bounds.Nothing;
        for (var index = first; index < first + count; index++)
        {
            bounds = bounds.Including(boxes[items[index]]);
            middles = middles.Including(Middle(items[index]));
        }

        if (count <= LeafSize)
        {
            list[node] = new Node(bounds, first, count);
            return;
        }

        var spread = middles.Max - middles.Min;
        var axis = spread.X >= spread.Y && spread.X >= spread.Z ? 0 : spread.Y >= spread.Z ? 1 : 2;
        Array.Sort(items, first, count, Comparer<int>.Create((a, b) =>
            Middle(a)[axis].CompareTo(Middle(b)[axis]) is var order and not 0 ? order : a.CompareTo(b)));

        var children = list.Count;
        list.Add(default);
        list.Add(default);
        list[node] = new Node(bounds, children, 0);
        Split(boxes, list, children, first, count / 2);
        Split(boxes, list, children + 1, first + (count / 2), count - (count / 2));

        Vector3 Middle(int item) => boxes[item].Min + boxes[item].Max;
    }

    /// <param name="Bounds">Around all that the node holds.</param>
    /// <param name="First">The first item of a leaf, or the first of the two children.</param>
    /// <param name="Count">The items of a leaf; 0 for a node with children.</param>
    private readonly record struct Node(Bounds Bounds, int First, int Count);

    /// <summary>Visits the boxes that a ray passes. Shorten the ray when something is hit, and what lies behind is left out.</summary>
    internal ref struct RayWalk
    {
        private readonly BoundingTree tree;
        private readonly Vector3 start;
        private readonly Vector3 inverseWay;
        private WaitingNodes waiting;
        private int waitingCount;
        private int next;
        private int end;

        internal RayWalk(BoundingTree tree, Vector3 start, Vector3 way)
        {
            this.tree = tree;
            this.start = start;
            inverseWay = Inverse(way);
            waitingCount = tree.items.Length == 0 ? 0 : 1;
        }

        internal int Current { get; private set; }

        /// <summary>One over each part; a part of 0 becomes so small that the quotient stays a number.</summary>
        internal static Vector3 Inverse(Vector3 way) => new(Inverse(way.X), Inverse(way.Y), Inverse(way.Z));

        internal static bool Passes(Vector3 start, Vector3 inverseWay, in Bounds bounds, float length)
        {
            var a = ((bounds.Min - start) * inverseWay).AsVector128();
            var b = ((bounds.Max - start) * inverseWay).AsVector128();

            // The fourth parts are the ends of the ray.
            var enter = Vector128.MinNative(a, b).WithElement(3, 0);
            var leave = Vector128.MaxNative(a, b).WithElement(3, length);
            enter = Vector128.MaxNative(enter, Vector128.Shuffle(enter, Vector128.Create(2, 3, 0, 1)));
            leave = Vector128.MinNative(leave, Vector128.Shuffle(leave, Vector128.Create(2, 3, 0, 1)));
            return MathF.Max(enter[0], enter[1]) <= MathF.Min(leave[0], leave[1]);
        }

        /// <param name="length">How much of the ray still counts, as a share.</param>
        internal bool MoveNext(float length)
        {
            while (true)
            {
                while (next < end)
                {
                    if (Passes(start, inverseWay, tree.itemBoxes[next++], length))
                    {
                        Current = tree.items[next - 1];
                        return true;
                    }
                }

                if (waitingCount == 0)
                {
                    return false;
                }

                ref readonly var node = ref tree.nodes[waiting[--waitingCount]];
                if (!Passes(start, inverseWay, node.Bounds, length))
                {
                    continue;
                }

                if (node.Count > 0)
                {
                    (next, end) = (node.First, node.First + node.Count);
                }
                else
                {
                    waiting[waitingCount++] = node.First + 1;
                    waiting[waitingCount++] = node.First;
                }
            }
        }

        private static float Inverse(float part) => 1 / (MathF.Abs(part) < 1e-20f ? 1e-20f : part);

        [System.Runtime.CompilerServices.InlineArray(MaxDepth)]
        private struct WaitingNodes
        {
            private int first;
        }
    }
}
