using System.Numerics;

namespace Zell.Engine.Physics;

/// <summary>
/// Finds where two shapes touch, or will touch within a margin. The answer lies in <see cref="Normal"/>, <see cref="Points"/>
/// and <see cref="Way"/> until the next question.
/// </summary>
internal sealed partial class ContactFinder
{
    /// <summary>Normals closer than this (as a cosine) to a face's count as the face's.</summary>
    private const float AlmostParallel = 0.9995f;

    private readonly PlacedShape triangleShape = new();
    private readonly PlacedShape movedShape = new();
    private readonly ContactPoint[] points = new ContactPoint[MaxPoints];
    private int pointCount;

    /// <summary>The direction that pushes the first shape out of the second.</summary>
    internal Vector3 Normal { get; private set; }

    /// <summary>How far the first shape moves before it touches; zero when it touches where it is.</summary>
    internal Vector3 Way { get; private set; }

    internal ReadOnlySpan<ContactPoint> Points => points.AsSpan(0, pointCount);

    internal void DropPoint(int index) => points[index] = points[--pointCount];

    /// <summary>Looks for contacts of two solids that are no farther apart than the margin.</summary>
    internal bool Touch(PlacedShape a, PlacedShape b, float margin) =>
        FindAxis(a, b, margin, out var axis) && FindPoints(a, b, axis, margin);

    /// <summary>The same with a triangle, which is solid from its front only.</summary>
    internal bool Touch(PlacedShape a, in LevelTriangle triangle, float margin)
    {
        var reach = margin + a.Radius;
        var offset = Vector3.Dot(triangle.Normal, triangle.A);
        if (IsBehind(a, triangle.Normal, offset) || a.Lowest(triangle.Normal) - offset > reach || IsBeside(a, triangle, reach))
        {
            return false;
        }

        triangleShape.Place(triangle);
        if (!FindAxis(a, triangleShape, margin, out var axis))
        {
            return false;
        }

        if (axis.Feature != Feature.FaceOfB)
        {
            var edge = EdgeTowards(triangle, axis.Normal);
            ref readonly var border = ref triangle.Edges[edge];
            if (Vector3.Dot(axis.Normal, triangle.Normal) >= AlmostParallel || border.Kind == EdgeKind.Flat)
            {
                axis = axis with { Normal = triangle.Normal, Feature = a.IsRound ? Feature.NearestPoints : Feature.FaceOfB, IndexB = 0 };
            }
            else if (border.Kind == EdgeKind.Ridge && Vector3.Dot(axis.Normal, triangle.Normal) < border.Bend - 0.02f)
            {
                return TouchNeighbour(a, triangle, edge, margin);
            }
        }

        return FindPoints(a, triangleShape, axis, margin);
    }

    /// <summary>
    /// The normal leans farther over the edge than the neighbour's face does, so that it is the neighbour who pushes: with the
    /// normal of his face, at the deepest corner. Without this, bodies trip over the inner edges of a surface.
    /// </summary>
    private bool TouchNeighbour(PlacedShape a, in LevelTriangle triangle, int edge, float margin)
    {
        ref readonly var border = ref triangle.Edges[edge];
        Normal = (triangle.Normal * border.Bend) + (border.Outward * MathF.Sqrt(MathF.Max(0, 1 - (border.Bend * border.Bend))));
        var corner = a.Corner(a.Farthest(-Normal));
        var separation = Vector3.Dot(corner - triangle.StartOf(edge), Normal) - a.Radius;
        pointCount = 0;
        AddPoint(corner - (Normal * (a.Radius + (separation * 0.5f))), separation, margin);
        return pointCount > 0;
    }

    /// <summary>
    /// Whether a body has passed a triangle and is free to leave on its other side. A fast one dips below the surface, so that
    /// its centre must be deeper than half of what it still has in front.
    /// </summary>
    private static bool IsBehind(PlacedShape a, Vector3 normal, float offset)
    {
        var height = Vector3.Dot(normal, a.Center) - offset;
        return height < 0 && height < -0.5f * (a.Highest(normal) + a.Radius - offset - height);
    }

    private static bool IsBeside(PlacedShape a, in LevelTriangle triangle, float reach)
    {
        for (var edge = 0; edge < 3; edge++)
        {
            var outward = triangle.Edges[edge].Outward;
            if (a.Lowest(outward) - Vector3.Dot(outward, triangle.StartOf(edge)) > reach)
            {
                return true;
            }
        }

        return false;
    }

    private static int EdgeTowards(in LevelTriangle triangle, Vector3 direction)
    {
        var best = 0;
        for (var edge = 1; edge < 3; edge++)
        {
            if (Vector3.Dot(direction, triangle.Edges[edge].Outward) > Vector3.Dot(direction, triangle.Edges[best].Outward))
            {
                best = edge;
            }
        }

        return best;
    }
}

/// <summary>A place where two shapes touch.</summary>
/// <param name="Position">Half way between the surfaces.</param>
/// <param name="Separation">The gap between them; negative when they overlap.</param>
internal readonly record struct ContactPoint(Vector3 Position, float Separation);
