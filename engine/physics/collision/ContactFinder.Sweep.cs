using System.Numerics;

namespace Zell.Engine.Physics;

/// <summary>
/// Fast bodies: where they are they touch nothing yet, and a step later they would be past it. Their contacts are made at the
/// place of the first touch, so that nothing is passed and no corner is hit that the body would have missed.
/// </summary>
internal sealed partial class ContactFinder
{
    /// <summary>Where a sweep ends, as a share of the slack: near enough to find the contact, and still apart.</summary>
    private const float NearShare = 0.75f;

    /// <summary>Looks for contacts of two solids, now or on the way of the first.</summary>
    internal bool TouchOnWay(PlacedShape a, PlacedShape b, Vector3 way, float slack)
    {
        Way = Vector3.Zero;
        if (Touch(a, b, slack))
        {
            return true;
        }

        if (IsShort(way, slack) || !Sweep.Find(a, way, b, slack * NearShare, 1, out var touch) || touch.Share == 0)
        {
            return false;
        }

        movedShape.PlaceMoved(a, way * touch.Share);
        return Touch(movedShape, b, MarginBeyond(way, touch.Share, slack)) && Arrive(way * touch.Share);
    }

    /// <summary>The same with a triangle.</summary>
    internal bool TouchOnWay(PlacedShape a, in LevelTriangle triangle, Vector3 way, float slack)
    {
        Way = Vector3.Zero;
        if (Touch(a, triangle, slack))
        {
            return true;
        }

        var approach = Vector3.Dot(triangle.Normal, way);
        var offset = Vector3.Dot(triangle.Normal, triangle.A);
        if (approach >= 0 || IsShort(way, slack)
            || IsBehind(a, triangle.Normal, offset) || a.Lowest(triangle.Normal) - a.Radius - offset + approach > slack)
        {
            return false;
        }

        triangleShape.Place(triangle);
        if (!Sweep.Find(a, way, triangleShape, slack * NearShare, 1, out var touch) || touch.Share == 0)
        {
            return false;
        }

        movedShape.PlaceMoved(a, way * touch.Share);
        return Touch(movedShape, triangle, MarginBeyond(way, touch.Share, slack)) && Arrive(way * touch.Share);
    }

    private static bool IsShort(Vector3 way, float slack) => way.LengthSquared() < slack * slack * 0.5f;

    /// <summary>Wide enough to keep the other corners too, which would touch on the rest of the way.</summary>
    private static float MarginBeyond(Vector3 way, float share, float slack) => slack + (way.Length() * (1 - share));

    /// <summary>Counts the way to the place of the first touch as part of the gap that is still there.</summary>
    private bool Arrive(Vector3 way)
    {
        Way = way;
        var gap = -Vector3.Dot(way, Normal);
        for (var index = 0; index < pointCount; index++)
        {
            points[index] = points[index] with { Separation = points[index].Separation + gap };
        }

        return true;
    }
}
