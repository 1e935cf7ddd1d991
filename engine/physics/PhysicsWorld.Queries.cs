using System.Numerics;
using System.Runtime.InteropServices;

namespace Zell.Engine.Physics;

/// <summary>Questions to the bodies as they stand now. Triggers and bodies without a collider are never found.</summary>
public sealed partial class PhysicsWorld
{
    private static readonly Comparison<RayHit> NearestFirst = (a, b) =>
        a.Fraction.CompareTo(b.Fraction) is var order and not 0 ? order : a.BodyIndex.CompareTo(b.BodyIndex);

    private readonly PlacedShape sweptShape = new();
    private readonly PlacedShape sweptTriangle = new();
    private readonly List<int> nearby = [];

    /// <summary>Finds the first body on the way of a ray. One that starts inside a body meets it at a fraction of 0.</summary>
    public bool RayCast(in RayInput ray, out RayHit hit)
    {
        var way = ray.End - ray.Start;
        hit = new RayHit { BodyIndex = -1 };

        // A little more than the whole ray, so that its very end counts.
        var length = 1.0000001f;
        var walk = Level.Tree.Walk(ray.Start, way);
        while (walk.MoveNext(length))
        {
            if (MeetsLevel(ray, way, walk.Current, ref length, ref hit.Normal) is var body and >= 0)
            {
                hit.BodyIndex = DynamicCount + body;
            }
        }

        var inverseWay = BoundingTree.RayWalk.Inverse(way);
        foreach (ref readonly var piece in Pieces)
        {
            if (BoundingTree.RayWalk.Passes(ray.Start, inverseWay, piece.Shape.Bounds, length)
                && IsFound(bodies[piece.Body].Collider!, ray.Filter)
                && RayTest.Meets(ray.Start, way, piece.Shape, ref length, ref hit.Normal))
            {
                hit.BodyIndex = piece.Body;
            }
        }

        Complete(ref hit, MathF.Min(length, 1), ray.Start + (way * length));
        return hit.BodyIndex >= 0;
    }

    /// <summary>Finds every surface that a ray passes, the nearest first.</summary>
    public void RayCastAll(in RayInput ray, List<RayHit> hits)
    {
        var way = ray.End - ray.Start;
        hits.Clear();
        var walk = Level.Tree.Walk(ray.Start, way);
        while (walk.MoveNext(1))
        {
            var length = 1.0000001f;
            var normal = Vector3.Zero;
            if (MeetsLevel(ray, way, walk.Current, ref length, ref normal) is var body and >= 0)
            {
                Add(DynamicCount + body, ray.Start, length, normal);
            }
        }

        var inverseWay = BoundingTree.RayWalk.Inverse(way);
        foreach (ref readonly var piece in Pieces)
        {
            var length = 1.0000001f;
            var normal = Vector3.Zero;
            if (BoundingTree.RayWalk.Passes(ray.Start, inverseWay, piece.Shape.Bounds, length)
                && IsFound(bodies[piece.Body].Collider!, ray.Filter)
                && RayTest.Meets(ray.Start, way, piece.Shape, ref length, ref normal))
            {
                Add(piece.Body, ray.Start, length, normal);
            }
        }

        hits.Sort(NearestFirst);

        void Add(int body, Vector3 start, float length, Vector3 normal)
        {
            var hit = new RayHit { BodyIndex = body, Normal = normal };
            Complete(ref hit, MathF.Min(length, 1), start + (way * length));
            hits.Add(hit);
        }
    }

    /// <summary>Moves a collider, unturned, from one place to another, and finds the first body that it meets on its way.</summary>
    public bool ColliderCast(Collider collider, Vector3 start, Vector3 end, out RayHit hit)
    {
        var way = end - start;
        hit = new RayHit { BodyIndex = -1 };
        var length = 1f;
        foreach (var shape in collider.Shapes)
        {
            sweptShape.Place(shape, new RigidPose(start, Quaternion.Identity));
            var area = sweptShape.Bounds.Swept(way);
            nearby.Clear();
            Level.Tree.Find(area, nearby);
            foreach (var item in nearby)
            {
                if (SweepMeetsLevel(collider, way, item, ref length, ref hit) is var body and >= 0)
                {
                    hit.BodyIndex = DynamicCount + body;
                }
            }

            foreach (ref readonly var piece in Pieces)
            {
                if (area.Overlaps(piece.Shape.Bounds) && IsFound(bodies[piece.Body].Collider!, collider.Filter)
                    && SweepMeets(way, piece.Shape, ref length, ref hit))
                {
                    hit.BodyIndex = piece.Body;
                }
            }
        }

        Complete(ref hit, length, hit.Position);
        return hit.BodyIndex >= 0;
    }

    private static bool IsFound(Collider collider, in CollisionFilter filter) => !collider.IsTrigger && collider.Filter.Meets(filter);

    /// <summary>The level's body that a ray meets at an item of the tree, or -1.</summary>
    private int MeetsLevel(in RayInput ray, Vector3 way, int item, ref float length, ref Vector3 normal)
    {
        var (body, shape) = Level.ItemAt(item);
        if (!IsFound(Level.Bodies[body].Collider!, ray.Filter))
        {
            return -1;
        }

        if (shape is not null)
        {
            return RayTest.Meets(ray.Start, way, shape, ref length, ref normal) ? body : -1;
        }

        ref readonly var triangle = ref Level.Triangles[item];
        if (!RayTest.Meets(ray.Start, way, triangle, ref length))
        {
            return -1;
        }

        normal = triangle.Normal;
        return body;
    }

    private int SweepMeetsLevel(Collider collider, Vector3 way, int item, ref float length, ref RayHit hit)
    {
        var (body, shape) = Level.ItemAt(item);
        if (!IsFound(Level.Bodies[body].Collider!, collider.Filter))
        {
            return -1;
        }

        if (shape is null)
        {
            ref readonly var triangle = ref Level.Triangles[item];
            if (Vector3.Dot(triangle.Normal, way) > 0 || Vector3.Dot(triangle.Normal, sweptShape.Center - triangle.A) < 0)
            {
                return -1;
            }

            sweptTriangle.Place(triangle);
            shape = sweptTriangle;
        }

        return SweepMeets(way, shape, ref length, ref hit) ? body : -1;
    }

    private bool SweepMeets(Vector3 way, PlacedShape shape, ref float length, ref RayHit hit)
    {
        const float near = 0.001f;
        if (!Sweep.Find(sweptShape, way, shape, near, length, out var touch))
        {
            return false;
        }

        length = touch.Share;
        hit.Normal = touch.Normal;
        hit.Position = touch.Position;
        return true;
    }

    private void Complete(ref RayHit hit, float fraction, Vector3 position)
    {
        if (hit.BodyIndex >= 0)
        {
            hit.Fraction = fraction;
            hit.Position = position;
            hit.Entity = bodies[hit.BodyIndex].Entity;
        }
    }
}
