using System.Numerics;
using Zell.Engine.Navigation;
using Zell.Engine.Physics;

namespace Zell.Clankers.Workshop;

/// <summary>
/// Proposes links to whoever designs a level: where one could drop from a ledge or jump across a gap. It asks the solid level with rays
/// and a ball, one place at a time, so it also finds what <see cref="LinkFinder"/> leaves out because vehicles lack the room.
/// </summary>
internal sealed class NavMeshLinksGenerator(NavigationMesh mesh, PhysicsWorld level)
{
    /// <summary>How far apart the places along an edge are. Shorter edges have none.</summary>
    public float TileWidth { get; init; } = 5;

    /// <summary>How far beyond the edge a drop lands, in radii of a vehicle.</summary>
    public float AgentRadiusMultiplier { get; init; } = 2;

    /// <summary>How deep a drop is, give or take a radius.</summary>
    public float MaxJumpHeight { get; init; } = 3;

    public float MaxJumpDist { get; init; } = 5;

    public float SphereCastRadius { get; init; } = 1;

    /// <summary>How far the ball's way begins behind its start, as it must not touch anything there.</summary>
    public float CheatOffset { get; init; } = 0.25f;

    /// <summary>How high above the ground a wall counts.</summary>
    public float WallCheckYOffset { get; init; } = 0.5f;

    /// <summary>What counts as a wall, or as the other side of a gap.</summary>
    public CollisionFilter Layers { get; init; } = CollisionFilter.Everything;

    /// <summary>A landing so near to the edge, or so little below it, needs no link.</summary>
    private const float Nearest = 1.1f;

    private const float LeastDrop = 1;

    /// <summary>The mesh ends a vehicle's radius before each ledge and wall, so a landing is looked for a little further around.</summary>
    private const float Reach = AgentSize.Radius + 0.1f;

    /// <summary>Links start so far inside the mesh.</summary>
    private const float Inside = 0.02f;

    public IEnumerable<Link> Generate()
    {
        for (var edge = 0; edge < mesh.Corners.Length; edge++)
        {
            if (mesh.Neighbours[edge] >= 0)
            {
                continue;
            }

            var (start, end) = (mesh.CornerAt(edge), mesh.CornerAt(NavigationMesh.After(edge)));
            var outward = LinkFinder.OutwardOf(start, end);
            var count = (int)(Vector3.Distance(start, end) / TileWidth);
            for (var tile = 0; tile < count; tile++)
            {
                var place = Vector3.Lerp(start, end, (tile + 0.5f) / count);
                var takeOff = place - (outward * Inside);
                if (TryDrop(place, outward, out var landing) && takeOff.Y - landing.Position.Y > LeastDrop)
                {
                    yield return LinkBetween(edge / 3, takeOff, landing, Area.Drop);
                }

                if (TryJump(place, outward, out landing))
                {
                    yield return LinkBetween(edge / 3, takeOff, landing, Area.Leap);
                }
            }
        }
    }

    private static Link LinkBetween(int from, Vector3 takeOff, in MeshPoint landing, Area area) =>
        new(from, landing.Triangle, area, new Stretch(takeOff, takeOff), new Stretch(landing.Position, landing.Position));

    private static Vector3 Towards(Vector3 from, Vector3 to, float distance) => from + (Vector3.Normalize(to - from) * distance);

    private bool TryDrop(Vector3 place, Vector3 outward, out MeshPoint landing) => TryLand(
        place, place + (outward * AgentSize.Radius * AgentRadiusMultiplier) - new Vector3(0, MaxJumpHeight, 0), out landing);

    /// <summary>Rolls a ball outwards until it meets the other side, unless a wall stands between.</summary>
    private bool TryJump(Vector3 place, Vector3 outward, out MeshPoint landing)
    {
        var start = place + (outward * AgentSize.Radius * 2);
        var way = outward * MaxJumpDist * 1.1f;
        var eyes = place + new Vector3(0, WallCheckYOffset, 0);
        var ball = Collider.Sphere(Vector3.Zero, SphereCastRadius, Layers);
        var ballStart = start + (outward * CheatOffset);
        landing = default;
        return !IsWall(eyes, outward * (MaxJumpDist / 2))
            && !IsWall(eyes + way, -outward * (MaxJumpDist + 1))
            && level.ColliderCast(ball, ballStart, ballStart + (outward * MaxJumpDist), out var side)
            && TryLand(place, Towards(side.Position, start + way, 0.2f), out landing);
    }

    private bool IsWall(Vector3 from, Vector3 way) => level.RayCast(new RayInput(from, from + way, Layers), out _);

    private bool TryLand(Vector3 place, Vector3 near, out MeshPoint landing) =>
        mesh.TryPlace(near, Reach, AreaMask.All, out landing) && Vector3.Distance(landing.Position, place) > Nearest;
}
