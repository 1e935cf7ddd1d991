using System.Numerics;
using System.Runtime.InteropServices;

namespace Zell.Engine.Physics;

/// <summary>Finds who touches whom in the coming step. Bodies and the level are gone through in a fixed order.</summary>
internal sealed class CollisionFinder
{
    /// <summary>Gaps up to this width, in metres, are contacts: they keep bodies from meeting too hard.</summary>
    internal const float Slack = 0.02f;

    /// <summary>What lies so many metres behind the surface of one part of a level can't be touched any more.</summary>
    private const float Cover = 0.005f;

    private readonly ContactFinder contact = new();
    private readonly SurfaceContacts surface = new();
    private readonly List<int> nearby = [];
    private readonly List<(int A, int B)> overlaps = [];
    private readonly List<TriggerEvent> triggers = [];
    private Bounds[] reaches = [];
    private Vector3[] ways = [];
    private ContactSet[] sets = new ContactSet[256];
    private int reachCount;
    private int setCount;

    internal Span<ContactSet> Sets => sets.AsSpan(0, setCount);

    internal List<TriggerEvent> Triggers => triggers;

    /// <summary>Where each piece of a body comes in this step.</summary>
    internal ReadOnlySpan<Bounds> Reaches => reaches.AsSpan(0, reachCount);

    internal void Find(PhysicsWorld world, StillBodies still, float deltaTime, in PhysicsSettings settings)
    {
        setCount = 0;
        triggers.Clear();
        MeasureReaches(world, deltaTime, settings.Gravity);
        FindOverlaps(world);
        still.Recognise(world, Reaches, overlaps, deltaTime, settings);
        foreach (var (a, b) in CollectionsMarshal.AsSpan(overlaps))
        {
            // Beside a still body all others are still too.
            if (!still[world.Pieces[a].Body])
            {
                FindPair(world, world.Pieces[a], world.Pieces[b], deltaTime);
            }
        }

        for (var piece = 0; piece < world.Pieces.Length; piece++)
        {
            if (!still[world.Pieces[piece].Body])
            {
                FindInLevel(world, piece);
            }
        }
    }

    private void MeasureReaches(PhysicsWorld world, float deltaTime, Vector3 gravity)
    {
        var pieces = world.Pieces;
        if (reaches.Length < pieces.Length)
        {
            reaches = new Bounds[pieces.Length * 2];
            ways = new Vector3[pieces.Length * 2];
        }

        reachCount = pieces.Length;
        for (var index = 0; index < pieces.Length; index++)
        {
            ways[index] = (world.Velocities[pieces[index].Body].Linear + (gravity * deltaTime)) * deltaTime;
            reaches[index] = pieces[index].Shape.Bounds.Swept(ways[index]).Grown(Slack);
        }
    }

    /// <summary>Finds the pairs that may meet, and leaves out those that pass through each other.</summary>
    private void FindOverlaps(PhysicsWorld world)
    {
        var pieces = world.Pieces;
        overlaps.Clear();
        for (var a = 0; a < pieces.Length; a++)
        {
            var reach = reaches[a];
            for (var b = a + 1; b < pieces.Length; b++)
            {
                if (reach.Overlaps(reaches[b])
                    && pieces[a].Body != pieces[b].Body
                    && world.Bodies[pieces[a].Body].Collider!.Filter.Meets(world.Bodies[pieces[b].Body].Collider!.Filter))
                {
                    overlaps.Add((a, b));
                }
            }
        }
    }

    private void FindPair(PhysicsWorld world, in PhysicsWorld.Piece a, in PhysicsWorld.Piece b, float deltaTime)
    {
        var (colliderA, colliderB) = (world.Bodies[a.Body].Collider!, world.Bodies[b.Body].Collider!);
        if (colliderA.IsTrigger || colliderB.IsTrigger)
        {
            AddTrigger(a, b.Shape, b.Body);
            return;
        }

        // Both fall alike, so gravity brings them no nearer to each other.
        var way = (world.Velocities[a.Body].Linear - world.Velocities[b.Body].Linear) * deltaTime;
        if (contact.TouchOnWay(a.Shape, b.Shape, way, Slack))
        {
            Add(a.Body, b.Body, contact.Normal, contact.Way, contact.Points, Friction(colliderA, colliderB));
        }
    }

    private void FindInLevel(PhysicsWorld world, int pieceIndex)
    {
        ref readonly var piece = ref world.Pieces[pieceIndex];
        if (world.Velocities[piece.Body].InverseMass == 0)
        {
            return;
        }

        var level = world.Level;
        var collider = world.Bodies[piece.Body].Collider!;
        nearby.Clear();
        surface.Clear();
        level.Tree.Find(reaches[pieceIndex], nearby);
        foreach (var item in nearby)
        {
            var shapeIndex = item - level.Triangles.Length;
            var body = shapeIndex < 0 ? level.Triangles[item].Body : level.Shapes[shapeIndex].Body;
            var other = level.Bodies[body].Collider!;
            if (!collider.Filter.Meets(other.Filter))
            {
                continue;
            }

            if (collider.IsTrigger || other.IsTrigger)
            {
                if (shapeIndex >= 0)
                {
                    AddTrigger(piece, level.Shapes[shapeIndex].Shape, world.DynamicCount + body);
                }
            }
            else if (shapeIndex < 0
                ? contact.TouchOnWay(piece.Shape, level.Triangles[item], ways[pieceIndex], Slack)
                : contact.TouchOnWay(piece.Shape, level.Shapes[shapeIndex].Shape, ways[pieceIndex], Slack))
            {
                DropCoveredPoints(level, collider.Filter, item);
                surface.Add(body, contact);
            }
        }

        for (var index = 0; index < surface.Count; index++)
        {
            ref readonly var plane = ref surface.At(index);
            var friction = Friction(collider, level.Bodies[plane.Body].Collider!);
            Add(piece.Body, world.DynamicCount + plane.Body, plane.Normal, plane.Way, surface.PointsAt(index), friction);
        }
    }

    /// <summary>
    /// A ramp leads over the face of the step behind it. A fast body would be stopped by that face, for its way is looked at as if
    /// nothing had turned it upwards yet.
    /// </summary>
    private void DropCoveredPoints(StaticLevel level, in CollisionFilter filter, int touched)
    {
        for (var point = contact.Points.Length - 1; point >= 0; point--)
        {
            // The place lies half way between the surfaces, as they are after the way to the first touch.
            var (position, separation) = contact.Points[point];
            var gap = separation + Vector3.Dot(contact.Way, contact.Normal);
            var before = position + (contact.Normal * (Slack - (gap * 0.5f)));
            foreach (var item in nearby)
            {
                var shape = item - level.Triangles.Length;
                if (shape >= 0 && item != touched && level.Shapes[shape].Shape.Holds(before, Cover)
                    && level.Bodies[level.Shapes[shape].Body].Collider is { IsTrigger: false } other && filter.Meets(other.Filter))
                {
                    contact.DropPoint(point);
                    break;
                }
            }
        }
    }

    private void AddTrigger(in PhysicsWorld.Piece piece, PlacedShape other, int otherBody)
    {
        var trigger = new TriggerEvent(piece.Body, otherBody);
        if (!triggers.Contains(trigger) && contact.Touch(piece.Shape, other, 0))
        {
            triggers.Add(trigger);
        }
    }

    private void Add(int bodyA, int bodyB, Vector3 normal, Vector3 way, ReadOnlySpan<ContactPoint> points, float friction)
    {
        if (setCount == sets.Length)
        {
            Array.Resize(ref sets, setCount * 2);
        }

        ref var set = ref sets[setCount++];
        (set.BodyA, set.BodyB, set.Normal, set.Way, set.Friction) = (bodyA, bodyB, normal, way, friction);
        set.SetPoints(points);
    }

    private static float Friction(Collider a, Collider b) => MathF.Sqrt(a.Friction * b.Friction);
}
