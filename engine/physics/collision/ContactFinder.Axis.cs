using System.Numerics;

namespace Zell.Engine.Physics;

/// <summary>The direction in which two shapes overlap least, or lie farthest apart.</summary>
internal sealed partial class ContactFinder
{
    private enum Feature
    {
        /// <summary>A face of the first shape meets the second.</summary>
        FaceOfA,

        /// <summary>A face of the second shape meets the first.</summary>
        FaceOfB,

        /// <summary>An edge of each crosses the other's.</summary>
        Edges,

        /// <summary>The shapes are apart or round: only their nearest points count.</summary>
        NearestPoints,
    }

    private bool FindAxis(PlacedShape a, PlacedShape b, float margin, out Axis axis)
    {
        if (a.IsRound || b.IsRound)
        {
            return FindRoundAxis(a, b, margin, out axis);
        }

        // Between equals the face of b wins, and any face wins over edges: the choice must not flicker from step to step.
        var isTriangle = b.Hull == ConvexHull.Triangle;
        if (!FindFaceAxis(a, b, margin, isTriangle ? 0.002f : 0.0005f, out axis))
        {
            return false;
        }

        if (isTriangle && axis.Feature == Feature.FaceOfB && axis.Separation > -0.02f)
        {
            return true;
        }

        if (!FindEdgeAxis(a, b, margin, ref axis))
        {
            return false;
        }

        // Apart, the shapes meet at their nearest points, which no face or pair of edges need contain.
        if (axis.Separation > 0.001f && ClosestPoints.Find(a, default, b, out var onA, out var onB, out var distance) && distance > 0.001f)
        {
            var direction = (onA - onB) / distance;
            if (distance > margin)
            {
                return false;
            }

            if (axis.Feature == Feature.Edges || Vector3.Dot(direction, axis.Normal) <= AlmostParallel)
            {
                axis = new Axis(direction, Feature.NearestPoints) { Separation = distance, Point = (onA + onB) * 0.5f };
            }
        }

        return true;
    }

    private static bool FindFaceAxis(PlacedShape a, PlacedShape b, float margin, float preference, out Axis axis)
    {
        axis = new Axis(default, Feature.FaceOfB) { Separation = float.MinValue };
        for (var face = 0; face < b.FaceCount; face++)
        {
            var separation = a.Lowest(b.FaceNormals[face]) - b.FaceOffsets[face];
            if (separation > margin)
            {
                return false;
            }

            if (separation > axis.Separation)
            {
                axis = new Axis(b.FaceNormals[face], Feature.FaceOfB) { Separation = separation, IndexB = face };
            }
        }

        for (var face = 0; face < a.FaceCount; face++)
        {
            var separation = b.Lowest(a.FaceNormals[face]) - a.FaceOffsets[face];
            if (separation > margin)
            {
                return false;
            }

            if (separation > axis.Separation + preference)
            {
                axis = new Axis(-a.FaceNormals[face], Feature.FaceOfA) { Separation = separation, IndexA = face };
            }
        }

        return true;
    }

    private static bool FindEdgeAxis(PlacedShape a, PlacedShape b, float margin, ref Axis axis)
    {
        const float preference = 0.002f;
        var least = axis.Separation + preference;
        var between = a.Center - b.Center;
        for (var edgeA = 0; edgeA < a.EdgeDirectionCount; edgeA++)
        {
            for (var edgeB = 0; edgeB < b.EdgeDirectionCount; edgeB++)
            {
                var across = Vector3.Cross(a.EdgeDirections[edgeA], b.EdgeDirections[edgeB]);
                var squared = across.LengthSquared();
                if (squared < 1e-3f)
                {
                    continue;
                }

                across *= (Vector3.Dot(across, between) < 0 ? -1 : 1) / MathF.Sqrt(squared);
                var separation = a.Lowest(across) - b.Highest(across);
                if (separation > margin)
                {
                    return false;
                }

                if (separation > least)
                {
                    least = separation;
                    axis = new Axis(across, Feature.Edges) { Separation = separation, IndexA = edgeA, IndexB = edgeB };
                }
            }
        }

        return true;
    }

    private static bool FindRoundAxis(PlacedShape a, PlacedShape b, float margin, out Axis axis)
    {
        var radii = a.Radius + b.Radius;
        if (ClosestPoints.Find(a, default, b, out var onA, out var onB, out var distance) && distance > 1e-5f)
        {
            var direction = (onA - onB) / distance;
            axis = new Axis(direction, Feature.NearestPoints) { Separation = distance - radii, Point = onB + (direction * b.Radius) };
            return distance - radii <= margin;
        }

        // The sphere's centre or the capsule's line is within the other: out through the nearest face.
        _ = FindFaceAxis(a, b, float.MaxValue, 0, out axis);
        axis = axis.Separation == float.MinValue
            ? new Axis(Vector3.UnitY, Feature.NearestPoints) { Separation = -radii, Point = a.Center }
            : axis with { Feature = Feature.NearestPoints, Separation = axis.Separation - radii, Point = a.IsRound ? a.Center : b.Center };
        return true;
    }

    /// <param name="Normal">Points from the second shape to the first.</param>
    /// <param name="Feature">What gave the direction.</param>
    private record struct Axis(Vector3 Normal, Feature Feature)
    {
        /// <summary>The gap along the normal; negative when the shapes overlap.</summary>
        internal float Separation;

        /// <summary>The face or the edge direction of the first shape.</summary>
        internal int IndexA;

        /// <summary>The face or the edge direction of the second shape.</summary>
        internal int IndexB;

        /// <summary>Where the nearest points are.</summary>
        internal Vector3 Point;
    }
}
