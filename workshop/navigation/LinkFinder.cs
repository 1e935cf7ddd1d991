using System.Numerics;
using Zell.Engine.Maths;
using Zell.Engine.Navigation;

namespace Zell.Clankers.Workshop;

/// <summary>
/// Looks outwards from the border of a mesh for ground that a vehicle reaches by driving off a ledge or by jumping: over a wall, up
/// a step, across a gap. Neighbouring finds become one wide link, so that nobody must swerve to a spot.
/// </summary>
internal sealed class LinkFinder(SolidColumns solids, NavigationMesh mesh)
{
    private const float Spacing = 0.5f;

    /// <summary>The straight ground that a jump needs before it, and behind it.</summary>
    private const float RunUp = 8;

    private const float RunOut = 6;

    /// <summary>The same for a drop, on either side.</summary>
    private const float Roll = 2.5f;

    private const int FewestFinds = 3;

    /// <summary>All links but those that save nothing: what one drives round as quickly, nobody should jump over.</summary>
    public IEnumerable<Link> Find()
    {
        var links = new List<Link>();
        foreach (var isLeap in (ReadOnlySpan<bool>)[false, true])
        {
            for (var edge = 0; edge < mesh.Corners.Length; edge++)
            {
                if (mesh.Neighbours[edge] < 0)
                {
                    Follow(edge, isLeap, links);
                }
            }
        }

        var linked = new NavigationMesh([.. mesh.Vertices], [.. mesh.Corners], [.. mesh.Areas], links);
        var (finder, path) = (new PathFinder(linked), new NavigationPath());
        return links.Where(link =>
        {
            var (from, to) = (new MeshPoint(link.TakeOff.Middle, link.From), new MeshPoint(link.Landing.Middle, link.To));
            var others = AreaMask.Ground | (link.Area == Area.Drop ? 0 : AreaMask.Drop);
            return !finder.TryFind(from, to, others, path)
                || path.IsPartial
                || path.Length > Vector3.Distance(from.Position, to.Position) + PathFinder.TollOf(link.Area);
        });
    }

    /// <summary>The level direction in which the mesh ends at an edge.</summary>
    internal static Vector3 OutwardOf(Vector3 start, Vector3 end) => Vector3.Normalize(new Vector3(end.Z - start.Z, 0, start.X - end.X));

    private void Follow(int edge, bool isLeap, List<Link> links)
    {
        var (a, b) = (mesh.CornerAt(edge), mesh.CornerAt(NavigationMesh.After(edge)));
        var count = (int)(Vector3.Distance(a, b) / Spacing);
        if (count < FewestFinds)
        {
            return;
        }

        var outward = OutwardOf(a, b);
        var found = Enumerable.Range(0, count).Select(index => Look(edge / 3, PlaceOf(index), outward, isLeap)).ToArray();
        for (int start = 0, end; start < count; start = end)
        {
            end = start + 1;
            if (found[start] is not { } first)
            {
                continue;
            }

            while (end < count && found[end] is { } next && next.Area == first.Area && next.At.Triangle == first.At.Triangle
                && MathF.Abs(next.Distance - found[end - 1]!.Value.Distance) < 0.6f)
            {
                end++;
            }

            if (end - start >= FewestFinds)
            {
                var takeOff = new Stretch(PlaceOf(end - 1), PlaceOf(start));
                var landing = new Stretch(found[end - 1]!.Value.At.Position, first.At.Position);
                links.Add(new Link(edge / 3, first.At.Triangle, first.Area, takeOff, landing));
            }
        }

        Vector3 PlaceOf(int index) => Vectors.Lerp(a, b, (index + 0.5f) / count);
    }

    /// <summary>Goes straight on from the border until there is ground again, or no way.</summary>
    private Landing? Look(int triangle, Vector3 from, Vector3 outward, bool isLeap)
    {
        var roof = from.Y + AgentSize.Jump;
        var (highest, lowest) = (from.Y, from.Y);
        for (var distance = ColumnGrid.Cell; distance <= (isLeap ? AgentSize.Leap : AgentSize.Leap / 2); distance += ColumnGrid.Cell)
        {
            var place = from + (outward * distance);
            if (!IsFree(place, outward, roof, ref highest, out var ground))
            {
                return null;
            }

            lowest = MathF.Min(lowest, ground);
            if (ground >= from.Y - (isLeap ? 1 : AgentSize.Fall)
                && mesh.TriangleAt(place with { Y = ground }, 0.3f) is >= 0 and var landing)
            {
                place.Y = mesh.HeightAt(landing, place);
                var isOver = highest > from.Y + AgentSize.Step;
                var isGap = lowest < MathF.Min(from.Y, place.Y) - AgentSize.Step;
                var isUseful = isLeap ? !isOver && isGap : isOver || (!isGap && place.Y <= from.Y - AgentSize.Step);
                var area = isLeap ? Area.Leap : isOver ? Area.Hop : Area.Drop;
                return isUseful
                    && RoomFrom(new MeshPoint(from, triangle), -outward) >= (area == Area.Drop ? Roll : RunUp)
                    && RoomFrom(new MeshPoint(place, landing), outward) >= (area == Area.Drop ? Roll : RunOut)
                        ? new Landing(area, new MeshPoint(place, landing), distance)
                        : null;
            }
        }

        return null;
    }

    /// <summary>Whether the vehicle's middle and both its flanks pass there under the roof of a jump.</summary>
    private bool IsFree(Vector3 place, Vector3 outward, float roof, ref float highest, out float ground)
    {
        ground = float.MinValue;
        for (var side = -1; side <= 1; side++)
        {
            var flank = new Vector3(-outward.Z, 0, outward.X) * (side * (AgentSize.Radius - 0.2f));
            if (solids.Grid.ColumnAt(place + flank) is not (>= 0 and var column))
            {
                return false;
            }

            foreach (ref readonly var solid in solids[column])
            {
                if (solid.Top <= roof)
                {
                    highest = MathF.Max(highest, solid.Top);
                    ground = side == 0 ? MathF.Max(ground, solid.Top) : ground;
                }
                else if (solid.Low < roof + AgentSize.Height)
                {
                    return false;
                }
            }
        }

        return true;
    }

    private float RoomFrom(MeshPoint at, Vector3 direction) =>
        Vector3.Distance(mesh.Walk(at, at.Position + (direction * 10)).Position, at.Position);

    private readonly record struct Landing(Area Area, MeshPoint At, float Distance);
}
