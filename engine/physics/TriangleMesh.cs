using System.Collections.Immutable;
using System.Numerics;

namespace Zell.Engine.Physics;

/// <summary>
/// A surface of triangles, solid from the side on which their corners run counter-clockwise. Only static bodies have one.
/// </summary>
public sealed class TriangleMesh
{
    /// <exception cref="ArgumentException">The indices don't come in threes, or one of them names no vertex.</exception>
    public TriangleMesh(ImmutableArray<Vector3> vertices, ImmutableArray<int> indices)
    {
        if (indices.Length % 3 != 0 || indices.Any(index => (uint)index >= (uint)vertices.Length))
        {
            throw new ArgumentException("A triangle has three corners, each a vertex of the mesh.", nameof(indices));
        }

        Vertices = vertices;
        Indices = indices;
    }

    public ImmutableArray<Vector3> Vertices { get; }

    public ImmutableArray<int> Indices { get; }
}
