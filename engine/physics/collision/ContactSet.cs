/*
 * Reduces the contacts between two bodies along one plane to at most four points. SetPoints stores
 * up to four points as they come; from more it picks two itself and lets AddFarthest add up to one
 * on each side of the line between them. Normal must be set before SetPoints runs, because it
 * decides which way those sides lie.
 */
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Zell.Engine.Physics;

/// <summary>The points at which two bodies touch along one plane.</summary>
internal struct ContactSet
{
    internal const int MaxPoints = 4;

    internal int BodyA;
    internal int BodyB;

    /// <summary>Pushes A out of B.</summary>
    internal Vector3 Normal;

    /// <summary>How far A moves before it touches.</summary>
    internal Vector3 Way;

    internal float Friction;
    internal int PointCount;
    internal FourPoints Points;

    /// <summary>
    /// Keeps what matters of many points: the deepest, the one farthest from it, and the farthest on either side of these.
    /// </summary>
    internal void SetPoints(ReadOnlySpan<ContactPoint> points)
    {
        PointCount = 0;
        if (points.Length <= MaxPoints)
        {
            foreach (var point in points)
            {
                Points[PointCount++] = point;
            }

            return;
        }

        var deepest = 0;
        for (var index = 1; index < points.Length; index++)
        {
            // A later point must be more than 1e-4 deeper to take over: after -0.02000, a point at
            // -0.02005 changes nothing.
            if (points[index].Separation < points[deepest].Separation - 1e-4f)
            {
                deepest = index;
            }
        }

        var origin = points[deepest].Position;
        var farthest = deepest;
        for (var index = 0; index < points.Length; index++)
        {
            if ((points[index].Position - origin).LengthSquared() > (points[farthest].Position - origin).LengthSquared())
            {
                farthest = index;
            }
        }

        Points[PointCount++] = points[deepest];
        Points[PointCount++] = points[farthest];
        // The cross product lies in the contact plane, square to the line from the deepest point
        // to the farthest; swapping its operands turns it round for the other side.
        AddFarthest(points, origin, Vector3.Cross(Normal, points[farthest].Position - origin));
        AddFarthest(points, origin, Vector3.Cross(points[farthest].Position - origin, Normal));
    }

    private void AddFarthest(ReadOnlySpan<ContactPoint> points, Vector3 origin, Vector3 direction)
    {
        // Points on the line itself give about 0 and stay out, so the first two are not added
        // again.
        var farthest = 1e-4f;
        var found = -1;
        for (var index = 0; index < points.Length; index++)
        {
            var distance = Vector3.Dot(direction, points[index].Position - origin);
            if (distance > farthest)
            {
                farthest = distance;
                found = index;
            }
        }

        if (found >= 0)
        {
            Points[PointCount++] = points[found];
        }
    }

    [InlineArray(MaxPoints)]
    internal struct FourPoints
    {
        private ContactPoint first;
    }
}
