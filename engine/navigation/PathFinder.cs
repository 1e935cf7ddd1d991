using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Engine.Navigation;

/// <summary>Searches one mesh, for one thread. It allocates nothing once it has seen its longest way.</summary>
public sealed partial class PathFinder
{
    /// <summary>How far ways keep from the mesh's corners where there is room.</summary>
    private const float Margin = 1.2f;

    /// <summary>What a metre costs, by area. Never less than 1, as the search takes it for granted.</summary>
    private static readonly float[] Costs = [1, 3, 1, 1, 1];

    /// <summary>What taking a link costs besides, in metres.</summary>
    private static readonly float[] Tolls = [0, 0, 2, 12, 12];

    private readonly NavigationMesh mesh;
    private readonly Step[] steps;
    private readonly PriorityQueue<int, float> open = new();
    private int search;

    public PathFinder(NavigationMesh mesh)
    {
        this.mesh = mesh;
        steps = new Step[mesh.TriangleCount];
        open.EnsureCapacity(mesh.TriangleCount * 2);
        isNeeded = IsNeeded;
    }

    /// <inheritdoc cref="Tolls"/>
    public static float TollOf(Area area) => Tolls[(int)area];

    /// <summary>Finds the way that costs least. False only if nothing but the start itself can be reached.</summary>
    public bool TryFind(MeshPoint from, MeshPoint to, AreaMask mask, NavigationPath path)
    {
        path.Clear();
        var last = Search(from, to, mask, out var goal);
        CollectGates(last, from.Triangle);
        Pull(from.Position, goal, path);
        walkable = mask;
        path.Thin(isNeeded);
        path.IsPartial = last != to.Triangle;
        return path.Count > 1;
    }

    /// <summary>Searches triangle by triangle and returns the one at the goal, or else the one nearest to it.</summary>
    private int Search(MeshPoint from, MeshPoint to, AreaMask mask, out Vector3 goal)
    {
        search++;
        open.Clear();
        steps[from.Triangle] = new Step { Search = search, Entry = from.Position, Parent = -1 };
        open.Enqueue(from.Triangle, 0);
        var (nearest, distance) = (from.Triangle, float.MaxValue);
        goal = to.Position;
        while (open.TryDequeue(out var triangle, out _))
        {
            if (steps[triangle].IsDone)
            {
                continue;
            }

            steps[triangle].IsDone = true;
            if (triangle == to.Triangle)
            {
                return triangle;
            }

            if (Vector3.DistanceSquared(mesh.Nearest(triangle, to.Position), to.Position) is var left && left < distance)
            {
                (nearest, distance) = (triangle, left);
            }

            LookAround(triangle, to.Position, mask);
            LookBeyondLinks(triangle, to.Position, mask);
        }

        goal = mesh.Nearest(nearest, to.Position);
        return nearest;
    }

    private void LookAround(int triangle, Vector3 goal, AreaMask mask)
    {
        ref readonly var step = ref steps[triangle];
        for (var edge = triangle * 3; edge < (triangle * 3) + 3; edge++)
        {
            if (mesh.Neighbours[edge] is >= 0 and var next && IsOpen(next, mask))
            {
                var gate = GateAt(edge, out var toll);
                var entry = Through(step.Entry, goal, gate, out _);
                var way = Vector3.Distance(step.Entry, entry) * Costs[(int)mesh.Areas[triangle]];
                Reach(next, new Step { Cost = step.Cost + way + toll, Entry = entry, Parent = triangle, Edge = edge }, goal);
            }
        }
    }

    private void LookBeyondLinks(int triangle, Vector3 goal, AreaMask mask)
    {
        ref readonly var step = ref steps[triangle];
        foreach (var link in mesh.LinksFrom(triangle))
        {
            if (mask.Allows(link.Area) && IsOpen(link.To, mask))
            {
                var takeOff = Through(step.Entry, goal, link.TakeOff, out var at);
                var landing = Vectors.Lerp(link.Landing.Left, link.Landing.Right, at);
                var way = (Vector3.Distance(step.Entry, takeOff) * Costs[(int)mesh.Areas[triangle]])
                    + (Vector3.Distance(takeOff, landing) * Costs[(int)link.Area]);
                var cost = step.Cost + way + Tolls[(int)link.Area];
                Reach(link.To, new Step { Cost = cost, Entry = landing, Parent = triangle, Link = link }, goal);
            }
        }
    }

    private bool IsOpen(int triangle, AreaMask mask) =>
        (steps[triangle].Search != search || !steps[triangle].IsDone) && mask.Allows(mesh.Areas[triangle]);

    private void Reach(int triangle, Step step, Vector3 goal)
    {
        if (steps[triangle].Search != search || steps[triangle].Cost > step.Cost)
        {
            step.Search = search;
            steps[triangle] = step;
            open.Enqueue(triangle, step.Cost + Vector3.Distance(step.Entry, goal));
        }
    }

    /// <summary>Where the shortest way from one point to another touches a gate, also if both lie on the same side of it.</summary>
    private static Vector3 Through(Vector3 from, Vector3 to, Stretch gate, out float at)
    {
        var (x, z) = (gate.Right.X - gate.Left.X, gate.Right.Z - gate.Left.Z);
        var width = (x * x) + (z * z);
        var before = MathF.Abs(NavigationMesh.Side(gate.Left, gate.Right, from));
        var behind = MathF.Abs(NavigationMesh.Side(gate.Left, gate.Right, to));
        var start = ((from.X - gate.Left.X) * x) + ((from.Z - gate.Left.Z) * z);
        var end = ((to.X - gate.Left.X) * x) + ((to.Z - gate.Left.Z) * z);
        at = width == 0 ? 0
            : before + behind == 0 ? Scalar.Saturate(start / width)
            : Scalar.Saturate(((start * behind) + (end * before)) / ((before + behind) * width));
        return Vectors.Lerp(gate.Left, gate.Right, at);
    }

    /// <summary>An edge, drawn in at ends that stand at a wall, so that ways round corners keep a distance.</summary>
    /// <param name="edge">Its first corner.</param>
    /// <param name="toll">In metres. One goes through a bottleneck only if that saves much.</param>
    private Stretch GateAt(int edge, out float toll)
    {
        var end = NavigationMesh.After(edge);
        var (right, left) = (mesh.CornerAt(edge), mesh.CornerAt(end));
        var (isRightAtWall, isLeftAtWall) = (mesh.IsOnBorder(edge), mesh.IsOnBorder(end));
        var width = Vector3.Distance(left, right);
        var inset = MathF.Min(0.4f, Margin / width);
        toll = isRightAtWall && isLeftAtWall ? MathF.Max(0, (2 * Margin) - width) * 3 : 0;
        return new Stretch(
            isLeftAtWall ? Vectors.Lerp(left, right, inset) : left,
            isRightAtWall ? Vectors.Lerp(right, left, inset) : right);
    }

    /// <summary>The best known way into a triangle.</summary>
    private struct Step
    {
        /// <summary>The search that this belongs to.</summary>
        public int Search;

        public bool IsDone;
        public float Cost;
        public Vector3 Entry;
        public int Parent;

        /// <summary>The edge through which the way comes, unless it comes by a link.</summary>
        public int Edge;

        public Link? Link;
    }
}
