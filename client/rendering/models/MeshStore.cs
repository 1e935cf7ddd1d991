using System.Runtime.InteropServices;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>Brings meshes to the graphics card when they are first drawn, and takes them away when nobody draws them any more.</summary>
internal sealed class MeshStore(GraphicsDevice device) : IDisposable
{
    private const int KeepFrames = 600;

    private static readonly VertexLayout Layout = new(
        MeshVertex.Size,
        new VertexElement(0, VertexFormat.Float3, 0),
        new VertexElement(1, VertexFormat.SignedByte4, 12),
        new VertexElement(2, VertexFormat.Byte4, 16),
        new VertexElement(3, VertexFormat.Byte4, 20),
        new VertexElement(4, VertexFormat.SignedByte4, 24),
        new VertexElement(5, VertexFormat.Byte4, 28));

    private readonly Dictionary<MeshData, Stored> meshes = new(ReferenceEqualityComparer.Instance);
    private readonly Dictionary<VertexLayout, Mesh> streams = new(ReferenceEqualityComparer.Instance);
    private int frame;

    private sealed class Stored(Mesh mesh)
    {
        public Mesh Mesh { get; } = mesh;

        public int LastUsed { get; set; }
    }

    public Mesh Get(MeshData data)
    {
        if (!meshes.TryGetValue(data, out var stored))
        {
            var mesh = device.CreateMesh<MeshVertex>(Layout, data.Vertices, MemoryMarshal.Cast<int, uint>(data.Indices));
            meshes[data] = stored = new Stored(mesh);
        }

        stored.LastUsed = frame;
        return stored.Mesh;
    }

    /// <summary>The mesh for vertices of that layout that change in every frame.</summary>
    public Mesh GetStream(VertexLayout layout)
    {
        if (!streams.TryGetValue(layout, out var mesh))
        {
            streams[layout] = mesh = device.CreateMesh(layout);
        }

        return mesh;
    }

    public void EndFrame()
    {
        if (++frame % KeepFrames != 0)
        {
            return;
        }

        foreach (var (data, stored) in meshes)
        {
            if (frame - stored.LastUsed >= KeepFrames)
            {
                stored.Mesh.Dispose();
                meshes.Remove(data);
            }
        }
    }

    public void Dispose()
    {
        foreach (var stored in meshes.Values)
        {
            stored.Mesh.Dispose();
        }

        foreach (var stream in streams.Values)
        {
            stream.Dispose();
        }

        meshes.Clear();
        streams.Clear();
    }
}
