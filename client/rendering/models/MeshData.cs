using System.Numerics;

namespace Zell.Clankers.Rendering;

/// <summary>Triangles ready for the graphics card, cut into chunks that are drawn or left out on their own.</summary>
/// <param name="Indices">Three a triangle, in such an order that the cross product of its first two sides points outwards.</param>
public sealed record MeshData(MeshVertex[] Vertices, int[] Indices, MeshChunk[] Chunks)
{
    /// <summary>The box around all vertices.</summary>
    public Bounds Bounds { get; } = BoundsOf(Vertices);

    /// <summary>Parts of it move in the wind.</summary>
    public bool Sways { get; } = Array.Exists(Vertices, vertex => vertex.Role == PaintRole.Swaying);

    private static Bounds BoundsOf(MeshVertex[] vertices)
    {
        var bounds = Bounds.Nothing;
        foreach (ref readonly var vertex in vertices.AsSpan())
        {
            bounds = bounds.With(new Bounds(vertex.Position, vertex.Position));
        }

        return bounds;
    }
}

/// <summary>What lies together, in two versions made from the same source.</summary>
/// <param name="Centre">Of the ball around the chunk.</param>
/// <param name="Fine">For the eye nearby.</param>
/// <param name="Rough">Without small bevels: for the distance and for shadows.</param>
public readonly record struct MeshChunk(Vector3 Centre, float Radius, IndexRange Fine, IndexRange Rough);

/// <summary>A stretch of <see cref="MeshData.Indices"/>.</summary>
public readonly record struct IndexRange(int First, int Count);
