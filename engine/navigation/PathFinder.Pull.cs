using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Engine.Navigation;

/// <summary>Pulls the way through the triangles straight, like a string.</summary>
public sealed partial class PathFinder
{
    private readonly Func<PathCorner, PathCorner, PathCorner, bool> isNeeded;
    private Gate[] gates = new Gate[64];
    private int gateCount;
    private AreaMask walkable;

    /// <summary>What the way passes from the first triangle to the last, in order.</summary>
    private void CollectGates(int last, int first)
    {
        gateCount = 0;
        for (var triangle = last; triangle != first; triangle = steps[triangle].Parent)
        {
            gateCount += steps[triangle].Link is null ? 1 : 2;
        }

        if (gates.Length < gateCount + 1)
        {
            gates = new Gate[(gateCount + 1) * 2];
        }

        var next = gateCount;
        for (var triangle = last; triangle != first; triangle = steps[triangle].Parent)
        {
            if (steps[triangle].Link is { } link)
            {
                gates[--next] = new Gate(link.Landing, Area.Ground);
                gates[--next] = new Gate(link.TakeOff, link.Area);
            }
            else
            {
                gates[--next] = new Gate(GateAt(steps[triangle].Edge, out _), Area.Ground);
            }
        }
    }

    /// <summary>A funnel narrows from gate to gate until one of its sides crosses the other, which makes a corner.</summary>
    private void Pull(Vector3 from, Vector3 goal, NavigationPath path)
    {
        gates[gateCount] = new Gate(new Stretch(goal, goal), Area.Ground);
        var (apex, left, right) = (from, from, from);
        var (apexGate, leftGate, rightGate) = (-1, -1, -1);
        path.Add(from);
        for (var index = 0; index <= gateCount; index++)
        {
            var gate = gates[index].Stretch;
            if (index < gateCount && Vector3.DistanceSquared(apex, NavigationMesh.NearestOnLine(apex, gate.Left, gate.Right)) < 1e-6f)
            {
                // Who stands in a gate is through it: from there its sides lie at half a turn or more.
                (left, right, leftGate, rightGate) = (apex, apex, index, index);
                continue;
            }

            if (NavigationMesh.Side(apex, right, gate.Right) >= 0)
            {
                if (right != apex && NavigationMesh.Side(apex, left, gate.Right) >= 0)
                {
                    Turn(left, leftGate);
                    continue;
                }

                (right, rightGate) = (gate.Right, index);
            }

            if (NavigationMesh.Side(apex, left, gate.Left) <= 0)
            {
                if (left != apex && NavigationMesh.Side(apex, right, gate.Left) <= 0)
                {
                    Turn(right, rightGate);
                    continue;
                }

                (left, leftGate) = (gate.Left, index);
            }

            void Turn(Vector3 corner, int at)
            {
                AddStraight(apex, apexGate, corner, at, path);
                path.Add(corner, gates[at].Way);
                (apex, left, right) = (corner, corner, corner);
                apexGate = leftGate = rightGate = index = at;
            }
        }

        AddStraight(apex, apexGate, goal, gateCount, path);
        path.Add(goal);
    }

    /// <summary>Adds the places of a straight stretch where it takes off and lands, and where the ground bends up or down.</summary>
    private void AddStraight(Vector3 from, int fromGate, Vector3 to, int toGate, NavigationPath path)
    {
        var last = from;
        for (var index = fromGate + 1; index < toGate; index++)
        {
            var at = Through(from, to, gates[index].Stretch, out _);
            var isLink = gates[index].Way != Area.Ground || (index > 0 && gates[index - 1].Way != Area.Ground);
            if (isLink || MathF.Abs(at.Y - HeightBetween(last, to, at)) >= 0.2f)
            {
                path.Add(at, gates[index].Way);
                last = at;
            }
        }
    }

    private static float HeightBetween(Vector3 start, Vector3 end, Vector3 at)
    {
        var whole = ((end - start) with { Y = 0 }).Length();
        return whole == 0 ? start.Y : start.Y + ((end.Y - start.Y) * ((at - start) with { Y = 0 }).Length() / whole);
    }

    /// <summary>A corner that hardly bends the way only makes a driver wobble, unless the straight way leaves the mesh.</summary>
    private bool IsNeeded(PathCorner before, PathCorner corner, PathCorner after) =>
        corner.Way != Area.Ground || before.Way != Area.Ground
        || Vector3.Distance(corner.Position, NavigationMesh.NearestOnLine(corner.Position, before.Position, after.Position)) >= 0.3f
        || mesh.TriangleAt(before.Position, 0.5f) is not (>= 0 and var triangle)
        || Vector3.DistanceSquared(mesh.Walk(new MeshPoint(before.Position, triangle), after.Position, walkable).Position, after.Position) >= 0.01f;

    /// <summary>What a way passes, and how the stretch behind it is passed.</summary>
    private readonly record struct Gate(Stretch Stretch, Area Way);
}
