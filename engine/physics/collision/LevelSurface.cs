/*
 * Collects level triangles in world space and then links them across shared edges. Add places the
 * triangles of one mesh and gives every edge its outward direction; Connect, called after the
 * meshes are added, looks up the neighbour of each edge and records how the surface bends there.
 * Its result is a separate array, so the collected list keeps its unlinked triangles.
 */
using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Engine.Physics;

/// <summary>The triangles of all meshes of a level, each knowing what lies beyond its edges.</summary>
internal sealed class LevelSurface
{
    private readonly List<LevelTriangle> triangles = [];

    internal void Add(TriangleMesh mesh, in RigidPose pose, int body)
    {
        for (var index = 0; index < mesh.Indices.Length; index += 3)
        {
            var a = pose.ToWorld(mesh.Vertices[mesh.Indices[index]]);
            var b = pose.ToWorld(mesh.Vertices[mesh.Indices[index + 1]]);
            var c = pose.ToWorld(mesh.Vertices[mesh.Indices[index + 2]]);
            var normal = Vectors.Normalize(Vector3.Cross(b - a, c - a));
            if (normal == Vector3.Zero)
            {
                continue;
            }

            var triangle = new LevelTriangle { A = a, B = b, C = c, Normal = normal, Body = body };
            for (var edge = 0; edge < 3; edge++)
            {
                var along = triangle.StartOf((edge + 1) % 3) - triangle.StartOf(edge);
                // The corners run counter-clockwise around the normal, so this points away from
                // the third one: with AB along (1,0,0) and the normal (0,0,1) it gives (0,-1,0),
                // while C lies on the +Y side.
                triangle.Edges[edge].Outward = Vectors.Normalize(Vector3.Cross(along, normal));
            }

            triangles.Add(triangle);
        }
    }

    /// <summary>
    /// Neighbours are found by where their corners are: a mesh may repeat a vertex, and a level is put together from many.
    /// </summary>
    internal LevelTriangle[] Connect()
    {
        var surface = triangles.ToArray();
        var corners = new Dictionary<(int, int, int), int>();
        var byEdge = new Dictionary<(int Start, int End), int>(surface.Length * 3);
        // All edges must be entered before the first lookup, because a neighbour may come later in
        // the array. If two triangles have the same edge in the same direction, the later one
        // stays.
        for (var index = 0; index < surface.Length; index++)
        {
            for (var edge = 0; edge < 3; edge++)
            {
                byEdge[EdgeOf(surface[index], edge)] = index;
            }
        }

        for (var index = 0; index < surface.Length; index++)
        {
            ref var triangle = ref surface[index];
            for (var edge = 0; edge < 3; edge++)
            {
                var (start, end) = EdgeOf(triangle, edge);
                // A neighbour wound the same way runs along the shared edge backwards, hence the
                // swapped key. An edge without a match keeps the default kind, Border.
                if (byEdge.TryGetValue((end, start), out var neighbour))
                {
                    ref var border = ref triangle.Edges[edge];
                    border.Bend = Vector3.Dot(triangle.Normal, surface[neighbour].Normal);
                    // Beyond a box's top, the side wall's normal equals Outward, the product is 1
                    // and the edge is a Ridge. A wall that rises there gives -1 and Flat. The 0.01
                    // lets bends of about half a degree still pass as level.
                    border.Kind = Vector3.Dot(border.Outward, surface[neighbour].Normal) > 0.01f ? EdgeKind.Ridge : EdgeKind.Flat;
                }
            }
        }

        return surface;

        (int Start, int End) EdgeOf(in LevelTriangle triangle, int edge) =>
            (NumberOf(triangle.StartOf(edge)), NumberOf(triangle.StartOf((edge + 1) % 3)));

        int NumberOf(Vector3 corner)
        {
            // Corners that round to the same millimetre share a number, so 1.0001 and 1.0004 both
            // become 1000 and small differences between meshes do not part neighbours.
            var millimetres = ((int)MathF.Round(corner.X * 1000), (int)MathF.Round(corner.Y * 1000), (int)MathF.Round(corner.Z * 1000));
            if (!corners.TryGetValue(millimetres, out var number))
            {
                corners.Add(millimetres, number = corners.Count);
            }

            return number;
        }
    }
}
