using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Engine.Navigation;

/// <summary>
/// Where a vehicle's middle can be: triangles that share whole edges. It never changes, so all threads may share it; searches keep
/// their memory in a <see cref="PathFinder"/>.
/// </summary>
public sealed partial class NavigationMesh
{
    private readonly Vector3[] vertices;
    private readonly int[] corners;
    private readonly int[] neighbours;
    private readonly Area[] areas;
    private readonly bool[] isOnBorder;
    private readonly Link[] links;
    private readonly int[] firstLinks;
    private readonly TriangleBins bins;

    /// <param name="vertices">All places where triangles have corners.</param>
    /// <param name="corners">Three vertices a triangle, to the left around it as seen from above, with x to the right and z up.</param>
    /// <param name="areas">What each triangle is.</param>
    /// <param name="links">Ways between triangles that don't touch.</param>
    public NavigationMesh(Vector3[] vertices, int[] corners, Area[] areas, IEnumerable<Link> links)
    {
        (this.vertices, this.corners, this.areas) = (vertices, corners, areas);
        this.links = [.. links.OrderBy(link => link.From)];
        neighbours = new int[corners.Length];
        isOnBorder = new bool[vertices.Length];
        FindNeighbours();
        firstLinks = new int[areas.Length + 1];
        foreach (var link in this.links)
        {
            firstLinks[link.From + 1]++;
        }

        for (var triangle = 0; triangle < areas.Length; triangle++)
        {
            firstLinks[triangle + 1] += firstLinks[triangle];
        }

        bins = new TriangleBins(vertices, corners);
    }

    public ReadOnlySpan<Vector3> Vertices => vertices;

    /// <summary>Three vertices a triangle.</summary>
    public ReadOnlySpan<int> Corners => corners;

    /// <summary>The triangle beyond each edge, by the corner at which the edge starts; -1 where the mesh ends.</summary>
    public ReadOnlySpan<int> Neighbours => neighbours;

    /// <summary>What each triangle is.</summary>
    public ReadOnlySpan<Area> Areas => areas;

    public ReadOnlySpan<Link> Links => links;

    public int TriangleCount => areas.Length;

    /// <summary>The corner after another one of the same triangle.</summary>
    public static int After(int corner) => corner % 3 == 2 ? corner - 2 : corner + 1;

    /// <summary>Positive for a point to the left of the way from a to b, as seen from above.</summary>
    public static float Side(Vector3 a, Vector3 b, Vector3 point) =>
        ((b.X - a.X) * (point.Z - a.Z)) - ((point.X - a.X) * (b.Z - a.Z));

    public Vector3 CornerAt(int corner) => vertices[corners[corner]];

    public bool IsOnBorder(int corner) => isOnBorder[corners[corner]];

    /// <summary>The links that start in a triangle.</summary>
    public ReadOnlySpan<Link> LinksFrom(int triangle) => links.AsSpan(firstLinks[triangle]..firstLinks[triangle + 1]);

    /// <summary>How high the plane of a triangle is there.</summary>
    public float HeightAt(int triangle, Vector3 point)
    {
        var a = CornerAt(triangle * 3);
        var normal = Vector3.Cross(CornerAt((triangle * 3) + 1) - a, CornerAt((triangle * 3) + 2) - a);
        return Vectors.HeightOnPlane(a, normal, point.X, point.Z);
    }

    private void FindNeighbours()
    {
        var edges = new Dictionary<(int, int), int>();
        for (var corner = 0; corner < corners.Length; corner++)
        {
            edges.Add((corners[corner], corners[After(corner)]), corner / 3);
        }

        for (var corner = 0; corner < corners.Length; corner++)
        {
            neighbours[corner] = edges.GetValueOrDefault((corners[After(corner)], corners[corner]), -1);
            if (neighbours[corner] < 0)
            {
                isOnBorder[corners[corner]] = isOnBorder[corners[After(corner)]] = true;
            }
        }
    }
}
