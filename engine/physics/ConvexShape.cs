using System.Collections.Immutable;
using System.Numerics;
using System.Text.Json.Serialization;

namespace Zell.Engine.Physics;

/// <summary>
/// One point with a radius makes a sphere, two a capsule. More are the corners of a solid with flat faces.
/// </summary>
public sealed class ConvexShape
{
    /// <summary>Whoever touches the face must have room to note them.</summary>
    public const int MostCornersOfFace = 32;

    /// <exception cref="ArgumentException">There are no points, or corners that all lie in one plane, or too many in one face, or corners with a radius.</exception>
    [JsonConstructor]
    public ConvexShape(ImmutableArray<Vector3> points, float radius = 0)
    {
        if (points.IsDefaultOrEmpty)
        {
            throw new ArgumentException("A convex shape has at least one point.", nameof(points));
        }

        if (points.Length > 2 && radius != 0)
        {
            throw new ArgumentException("Only spheres and capsules have a radius.", nameof(radius));
        }

        Points = points;
        Radius = radius;
        Hull = new ConvexHull(points.AsSpan());
        if (Array.Exists(Hull.Faces, face => face.Corners.Length > MostCornersOfFace))
        {
            throw new ArgumentException($"A face of a solid has more than {MostCornersOfFace} corners.", nameof(points));
        }
    }

    public ImmutableArray<Vector3> Points { get; }

    public float Radius { get; }

    /// <summary>Its surface as triangles, three corners each. Spheres and capsules have none.</summary>
    public IEnumerable<Vector3> Triangles =>
        from face in Hull.Faces
        from corner in Enumerable.Range(1, face.Corners.Length - 2)
        from index in (int[])[face.Corners[0], face.Corners[corner], face.Corners[corner + 1]]
        select Points[index];

    internal ConvexHull Hull { get; }

    public static ConvexShape Sphere(Vector3 center, float radius) => new([center], radius);

    public static ConvexShape Capsule(Vector3 start, Vector3 end, float radius) => new([start, end], radius);

    /// <param name="size">The lengths of its edges.</param>
    /// <param name="center">Where its middle lies.</param>
    /// <param name="rotation">How it is turned about its middle; not at all when left out.</param>
    public static ConvexShape Box(Vector3 size, Vector3 center = default, Quaternion? rotation = null)
    {
        var corners = ImmutableArray.CreateBuilder<Vector3>(8);
        for (var corner = 0; corner < 8; corner++)
        {
            var side = new Vector3((corner & 1) - 0.5f, ((corner >> 1) & 1) - 0.5f, ((corner >> 2) & 1) - 0.5f);
            corners.Add(center + Vector3.Transform(side * size, rotation ?? Quaternion.Identity));
        }

        return new ConvexShape(corners.MoveToImmutable());
    }
}
