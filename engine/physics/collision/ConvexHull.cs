/*
 * Works out the faces, edges and edge directions of a convex shape from its bare vertices, in the
 * shape's own space. The constructor runs the steps in a fixed order: the centre first, since
 * FindFaces uses it to tell outside from inside, then the faces, whose corner loops FindEdges
 * walks, and last the directions of those edges. One point gets neither faces nor edges, two
 * points get one edge, and more must form a solid.
 */
using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Engine.Physics;

/// <summary>The faces and edges of a convex shape, found once when it is made.</summary>
internal sealed class ConvexHull
{
    private const float PlaneTolerance = 1e-4f;
    private const float SameDirection = 0.9999f;

    internal ConvexHull(ReadOnlySpan<Vector3> points)
    {
        Vertices = points.ToArray();
        foreach (var point in points)
        {
            // The mean of the vertices, not a centre of mass. For a convex solid it lies inside,
            // which is what FindFaces needs.
            Center += point / points.Length;
        }

        if (points.Length == 2)
        {
            Edges = [(0, 1)];
        }
        else if (points.Length > 2)
        {
            Faces = FindFaces();
            Edges = FindEdges();
        }

        EdgeDirections = FindEdgeDirections();
    }

    /// <summary>
    /// Skips the search and takes faces and edges as given. Center stays zero, and EdgeDirections
    /// has the right length but holds zeros, so a user must supply the real values for each place.
    /// </summary>
    private ConvexHull(Vector3[] vertices, Face face, (int Start, int End)[] edges) =>
        (Vertices, Faces, Edges, EdgeDirections) = (vertices, [face], edges, new Vector3[edges.Length]);

    /// <summary>What every triangle of a mesh has in common; where it lies is known only in the world.</summary>
    internal static ConvexHull Triangle { get; } =
        new(new Vector3[3], new Face(Vector3.UnitY, [0, 1, 2]), [(0, 1), (1, 2), (2, 0)]);

    internal Vector3[] Vertices { get; }

    internal Vector3 Center { get; }

    internal Face[] Faces { get; } = [];

    internal (int Start, int End)[] Edges { get; } = [];

    /// <summary>The directions in which edges run, parallel ones once.</summary>
    internal Vector3[] EdgeDirections { get; }

    /// <summary>Tries the plane through any three vertices: it carries a face when nothing lies in front of it.</summary>
    private Face[] FindFaces()
    {
        var faces = new List<Face>();
        for (var a = 0; a < Vertices.Length; a++)
        {
            for (var b = a + 1; b < Vertices.Length; b++)
            {
                for (var c = b + 1; c < Vertices.Length; c++)
                {
                    var normal = Vectors.Normalize(Vector3.Cross(Vertices[b] - Vertices[a], Vertices[c] - Vertices[a]));
                    // The order of the three vertices leaves the sign of the normal open; it is
                    // turned to point away from the centre.
                    normal = Vector3.Dot(normal, Vertices[a] - Center) < 0 ? -normal : normal;
                    // Several triples span the same face: a cube's side has four, of which the
                    // first adds the face and the other three stop at the comparison of normals.
                    // The cheaper tests come before the walk over all vertices.
                    if (normal != Vector3.Zero && !faces.Exists(face => Vector3.Dot(face.Normal, normal) > SameDirection)
                        && VerticesOnFace(normal, Vector3.Dot(normal, Vertices[a])) is { } corners)
                    {
                        faces.Add(new Face(normal, GoRound(corners, normal)));
                    }
                }
            }
        }

        // A closed solid has at least four faces, while points in one plane give two at most.
        return faces.Count >= 4 ? [.. faces] : throw new ArgumentException("The points of a convex solid lie in one plane.");
    }

    private List<int>? VerticesOnFace(Vector3 normal, float offset)
    {
        var corners = new List<int>();
        for (var index = 0; index < Vertices.Length; index++)
        {
            // One vertex more than the tolerance in front rules the plane out. Those within 1e-4
            // on either side count as corners, so rounding does not split a face with more than
            // three.
            var height = Vector3.Dot(normal, Vertices[index]) - offset;
            if (height > PlaneTolerance)
            {
                return null;
            }

            if (height > -PlaneTolerance)
            {
                corners.Add(index);
            }
        }

        return corners;
    }

    /// <summary>Puts the corners of a face in their order around it: nothing lies to the right of the way to the next one.</summary>
    private int[] GoRound(List<int> corners, Vector3 normal)
    {
        var round = new List<int> { corners[0] };
        while (round.Count < corners.Count)
        {
            var current = Vertices[round[^1]];
            var next = -1;
            foreach (var corner in corners)
            {
                if (corner != round[^1] && (next < 0 || IsOutside(current, Vertices[next], Vertices[corner], normal)))
                {
                    next = corner;
                }
            }

            // A corner in the middle of a straight side is passed over, so the way round can close
            // before all corners are used. A square with one such extra corner closes after four
            // of five; without this stop the loop would go round again.
            if (round.Contains(next))
            {
                break;
            }

            round.Add(next);
        }

        return [.. round];
    }

    private static bool IsOutside(Vector3 from, Vector3 to, Vector3 point, Vector3 normal)
    {
        // Negative when the point lies to the right of the way, seen from outside. If it is nearly
        // in line the farther one wins: from (0,0) to (1,0), the point (2,0) replaces (1,0).
        var side = Vector3.Dot(Vector3.Cross(to - from, point - from), normal);
        return side < -1e-7f || (side < 1e-7f && (point - from).LengthSquared() > (to - from).LengthSquared());
    }

    private (int Start, int End)[] FindEdges()
    {
        var edges = new List<(int Start, int End)>();
        foreach (var face in Faces)
        {
            for (var index = 0; index < face.Corners.Length; index++)
            {
                var (a, b) = (face.Corners[index], face.Corners[(index + 1) % face.Corners.Length]);
                // Two neighbouring faces run along their shared edge in opposite directions, so
                // the reverse is looked for too: the 24 sides of a cube's faces give 12 edges.
                if (!edges.Contains((b, a)) && !edges.Contains((a, b)))
                {
                    edges.Add((a, b));
                }
            }
        }

        return [.. edges];
    }

    private Vector3[] FindEdgeDirections()
    {
        var directions = new List<Vector3>();
        foreach (var (start, end) in Edges)
        {
            var direction = Vectors.Normalize(Vertices[end] - Vertices[start]);
            // The absolute value makes opposite directions count as parallel, so a cube's 12 edges
            // leave 3 directions.
            if (!directions.Exists(other => MathF.Abs(Vector3.Dot(other, direction)) > SameDirection))
            {
                directions.Add(direction);
            }
        }

        return [.. directions];
    }

    /// <param name="Normal">Points outwards.</param>
    /// <param name="Corners">The vertices around it, counter-clockwise seen from outside.</param>
    internal readonly record struct Face(Vector3 Normal, int[] Corners);
}
