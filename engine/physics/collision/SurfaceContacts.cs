/*
 * Sorts the contacts of one shape into planes, each with its own list of points. Clear starts a
 * new round, Add takes the current result of a ContactFinder and joins it to a matching plane or
 * opens another, and At and PointsAt read the outcome for indices below Count. Storage is fixed,
 * so what exceeds it is dropped instead of allocated.
 */
using System.Numerics;

namespace Zell.Engine.Physics;

/// <summary>
/// Gathers the contacts of one shape with the level. Triangles that lie in one plane push as one, so that a body that rests on
/// many of them has four points, not four for each.
/// </summary>
internal sealed class SurfaceContacts
{
    private const int MaxPlanes = 32;
    private const int MaxPoints = 32;
    private const float SamePlane = 0.9998f;
    private const float SamePointSquared = 0.02f * 0.02f;

    private readonly Plane[] planes = new Plane[MaxPlanes];
    /// <summary>
    /// Each plane owns a block of 32 places: point 5 of plane 2 lies at 2 * 32 + 5 = 69.
    /// </summary>
    private readonly ContactPoint[] points = new ContactPoint[MaxPlanes * MaxPoints];

    internal int Count { get; private set; }

    internal void Clear() => Count = 0;

    internal void Add(int body, ContactFinder contact)
    {
        var index = 0;
        while (index < Count && !planes[index].Holds(body, contact))
        {
            index++;
        }

        // The index reaches MaxPlanes when all planes are taken and none fits; a full table still
        // accepts points for a plane it holds. An empty contact opens no plane.
        if (index == MaxPlanes || contact.Points.IsEmpty)
        {
            return;
        }

        if (index == Count)
        {
            // A new value sets PointCount back to 0, which Clear leaves to this line.
            planes[Count++] = new Plane { Body = body, Normal = contact.Normal, Way = contact.Way };
        }

        foreach (var point in contact.Points)
        {
            // Triangles side by side can report the same corner, so a point within 0.02 of a
            // stored one is left out.
            if (planes[index].PointCount < MaxPoints && !Contains(index, point.Position))
            {
                points[(index * MaxPoints) + planes[index].PointCount++] = point;
            }
        }
    }

    internal ref readonly Plane At(int index) => ref planes[index];

    internal ReadOnlySpan<ContactPoint> PointsAt(int index) => points.AsSpan(index * MaxPoints, planes[index].PointCount);

    private bool Contains(int plane, Vector3 position)
    {
        foreach (var point in PointsAt(plane))
        {
            if ((point.Position - position).LengthSquared() < SamePointSquared)
            {
                return true;
            }
        }

        return false;
    }

    internal struct Plane
    {
        internal int Body;
        internal Vector3 Normal;
        internal Vector3 Way;
        internal int PointCount;

        /// <summary>
        /// The way must match exactly, the normal within about 1.1 degrees of the one that opened
        /// the plane, which later contacts do not shift.
        /// </summary>
        internal readonly bool Holds(int body, ContactFinder contact) =>
            Body == body && Way == contact.Way && Vector3.Dot(Normal, contact.Normal) > SamePlane;
    }
}
