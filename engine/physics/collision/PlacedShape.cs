/*
 * Holds a convex shape in world space, laid out for quick queries along a direction. Each way of
 * placing it first calls SetHull to size the arrays, then writes the corners, then calls FillUp,
 * and the queries rely on that order. Lowest reads the corners four at a time, padding included,
 * while Farthest and Corner use real indices. Corners, face offsets and the results of Lowest
 * leave Radius out, so callers must add it themselves. The arrays belong to this object and are
 * overwritten by the next placing.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Zell.Engine.Physics;

/// <summary>
/// A convex shape where its body is, with corners, faces and edges in world space. The object is reused for another shape or
/// place, so that a step allocates nothing.
/// </summary>
internal sealed class PlacedShape
{
    // The corners by coordinate, filled up to whole vectors with copies of the first: they never win or lose alone.
    private float[] x = [];
    private float[] y = [];
    private float[] z = [];
    /// <summary>
    /// The number of corners rounded up to a multiple of four; 0 until a hull has been set.
    /// </summary>
    private int paddedCount;
    private ConvexShape? placedShape;
    private RigidPose placedPose;

    internal ConvexHull Hull = ConvexHull.Triangle;
    internal float Radius;
    internal Vector3 Center;
    internal Bounds Bounds;
    /// <summary>
    /// This and the two arrays below can be longer than the present hull needs, with old values at
    /// the end. Go by FaceCount and EdgeDirectionCount, not by their length.
    /// </summary>
    internal Vector3[] FaceNormals = [];
    internal float[] FaceOffsets = [];
    internal Vector3[] EdgeDirections = [];

    internal int CornerCount => Hull.Vertices.Length;

    internal int FaceCount => Hull.Faces.Length;

    internal int EdgeDirectionCount => Hull.EdgeDirections.Length;

    /// <summary>A sphere or a capsule: it has no faces, only a radius.</summary>
    internal bool IsRound => Hull.Faces.Length == 0;

    internal Vector3 Corner(int index) => new(x[index], y[index], z[index]);

    /// <summary>Costs next to nothing when the shape stands there already.</summary>
    internal void Place(ConvexShape shape, in RigidPose pose)
    {
        if (placedShape == shape && placedPose == pose)
        {
            return;
        }

        (placedShape, placedPose) = (shape, pose);
        SetHull(shape.Hull, shape.Radius);
        // The three axes are rotated once, and Turn then mixes them for each corner, normal and
        // direction instead of applying the quaternion every time.
        var right = Vector3.Transform(Vector3.UnitX, pose.Rotation);
        var up = Vector3.Transform(Vector3.UnitY, pose.Rotation);
        var forward = Vector3.Transform(Vector3.UnitZ, pose.Rotation);

        Center = pose.Position + Turn(Hull.Center);
        var bounds = Bounds.Nothing;
        for (var index = 0; index < Hull.Vertices.Length; index++)
        {
            var corner = pose.Position + Turn(Hull.Vertices[index]);
            SetCorner(index, corner);
            bounds = bounds.Including(corner);
        }

        // The bounds grow by the radius because they were gathered from bare corners.
        FillUp();
        Bounds = bounds.Grown(Radius);
        for (var index = 0; index < FaceCount; index++)
        {
            ref readonly var face = ref Hull.Faces[index];
            FaceNormals[index] = Turn(face.Normal);
            // Reads a corner in world space, so the corners must be set before this loop. Any
            // corner of the face would do, as all lie in its plane.
            FaceOffsets[index] = Vector3.Dot(FaceNormals[index], Corner(face.Corners[0]));
        }

        for (var index = 0; index < EdgeDirectionCount; index++)
        {
            EdgeDirections[index] = Turn(Hull.EdgeDirections[index]);
        }

        Vector3 Turn(Vector3 local) => (right * local.X) + (up * local.Y) + (forward * local.Z);
    }

    internal void Place(in LevelTriangle triangle)
    {
        // The shared triangle hull gives the counts and indices alone; the places come from the
        // level triangle. Bounds are not touched.
        SetHull(ConvexHull.Triangle, 0);
        SetCorner(0, triangle.A);
        SetCorner(1, triangle.B);
        SetCorner(2, triangle.C);
        FillUp();
        Center = (triangle.A + triangle.B + triangle.C) / 3;
        FaceNormals[0] = triangle.Normal;
        FaceOffsets[0] = Vector3.Dot(triangle.Normal, triangle.A);
        for (var edge = 0; edge < 3; edge++)
        {
            // Both vectors are of length 1 and at right angles, so the product needs no
            // normalizing. The normal (0,0,1) and outward (0,-1,0) give back the edge direction
            // (1,0,0).
            EdgeDirections[edge] = Vector3.Cross(triangle.Normal, triangle.Edges[edge].Outward);
        }
    }

    /// <summary>Becomes a copy of another shape that stands elsewhere. Its bounds stay behind.</summary>
    internal void PlaceMoved(PlacedShape shape, Vector3 way)
    {
        SetHull(shape.Hull, shape.Radius);
        Center = shape.Center + way;
        for (var index = 0; index < CornerCount; index++)
        {
            SetCorner(index, shape.Corner(index) + way);
        }

        FillUp();
        for (var index = 0; index < FaceCount; index++)
        {
            FaceNormals[index] = shape.FaceNormals[index];
            // A move shifts a plane by the part of the way along its normal: for the normal
            // (0,1,0) and the way (3,2,0) the offset rises by 2. Normals and edge directions stay
            // as they are, since nothing turns.
            FaceOffsets[index] = shape.FaceOffsets[index] + Vector3.Dot(shape.FaceNormals[index], way);
        }

        Array.Copy(shape.EdgeDirections, EdgeDirections, EdgeDirectionCount);
    }

    /// <summary>Whether a place lies so deep inside a shape with faces.</summary>
    internal bool Holds(Vector3 place, float depth)
    {
        for (var face = 0; face < FaceCount; face++)
        {
            // With an offset of 1 and a depth of 0.1, a place at height 0.95 is not deep enough,
            // but one at 0.9 or below is. A round shape has no faces to fail, so the last line
            // turns it down.
            if (Vector3.Dot(FaceNormals[face], place) > FaceOffsets[face] - depth)
            {
                return false;
            }
        }

        return !IsRound;
    }

    /// <summary>How far along a direction the nearest corner lies, the radius left out.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal float Lowest(Vector3 direction)
    {
        ref var xs = ref MemoryMarshal.GetArrayDataReference(x);
        ref var ys = ref MemoryMarshal.GetArrayDataReference(y);
        ref var zs = ref MemoryMarshal.GetArrayDataReference(z);
        var (dx, dy, dz) = (Vector128.Create(direction.X), Vector128.Create(direction.Y), Vector128.Create(direction.Z));
        var lowest = Vector128.Create(float.MaxValue);
        // LoadUnsafe checks no bounds: the step of four stays inside the arrays because
        // paddedCount is a multiple of four and no longer than they are.
        for (nuint index = 0; index < (nuint)paddedCount; index += 4)
        {
            var height = (Vector128.LoadUnsafe(ref xs, index) * dx)
                + (Vector128.LoadUnsafe(ref ys, index) * dy)
                + (Vector128.LoadUnsafe(ref zs, index) * dz);
            lowest = Vector128.Min(lowest, height);
        }

        // Folds four lanes into one: (5,2,7,3) against its swapped halves gives (5,2,5,2), and
        // that against its swapped neighbours gives 2 in every lane.
        lowest = Vector128.Min(lowest, Vector128.Shuffle(lowest, Vector128.Create(2, 3, 0, 1)));
        lowest = Vector128.Min(lowest, Vector128.Shuffle(lowest, Vector128.Create(1, 0, 3, 2)));
        return lowest.ToScalar();
    }

    /// <summary>How far along a direction the farthest corner lies, the radius left out.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal float Highest(Vector3 direction) => -Lowest(-direction);

    /// <summary>The corner that lies farthest along a direction.</summary>
    internal int Farthest(Vector3 direction)
    {
        var farthest = 0;
        var height = float.MinValue;
        // Goes over the real corners alone, so the result is valid for Hull.Vertices too. On a tie
        // the lowest index stays.
        for (var index = 0; index < Hull.Vertices.Length; index++)
        {
            var own = (x[index] * direction.X) + (y[index] * direction.Y) + (z[index] * direction.Z);
            if (own > height)
            {
                height = own;
                farthest = index;
            }
        }

        return farthest;
    }

    private void SetHull(ConvexHull hull, float radius)
    {
        Radius = radius;
        // The same hull needs no new sizes. The second test matters at the start, when Hull is
        // already the triangle but the arrays are still empty.
        if (Hull == hull && paddedCount > 0)
        {
            return;
        }

        Hull = hull;
        // 3 corners become 4, 5 become 8, and 8 stay 8.
        paddedCount = (hull.Vertices.Length + 3) & ~3;
        if (x.Length < paddedCount)
        {
            (x, y, z) = (new float[paddedCount], new float[paddedCount], new float[paddedCount]);
        }

        // Arrays grow but do not shrink, so going back to a smaller hull allocates nothing.
        // Normals and offsets are always replaced together, and one length speaks for both.
        if (FaceNormals.Length < FaceCount)
        {
            FaceNormals = new Vector3[FaceCount];
            FaceOffsets = new float[FaceCount];
        }

        if (EdgeDirections.Length < EdgeDirectionCount)
        {
            EdgeDirections = new Vector3[EdgeDirectionCount];
        }
    }

    private void SetCorner(int index, Vector3 corner) => (x[index], y[index], z[index]) = (corner.X, corner.Y, corner.Z);

    /// <summary>
    /// Must run after corner 0 is written. Otherwise the padding would keep corners of an earlier
    /// place, and Lowest could return one of them.
    /// </summary>
    private void FillUp()
    {
        for (var index = Hull.Vertices.Length; index < paddedCount; index++)
        {
            (x[index], y[index], z[index]) = (x[0], y[0], z[0]);
        }
    }
}
