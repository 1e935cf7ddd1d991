using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Zell.Engine.Desktop;

/// <summary>Triangles in graphics memory. Their front is where their corners run clockwise.</summary>
public sealed unsafe class Mesh : IDisposable
{
    private readonly GraphicsDevice device;
    private readonly uint vertices;
    private readonly uint indices;
    private int vertexSpace;

    internal Mesh(GraphicsDevice device, VertexLayout layout, ReadOnlySpan<byte> vertexData, ReadOnlySpan<uint> triangles)
    {
        this.device = device;
        Layout = layout;
        var gl = device.Gl;
        Array = gl.GenVertexArray();
        vertices = gl.GenBuffer();
        device.BindMesh(Array);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertices);
        foreach (var element in layout.Elements)
        {
            Describe(element);
        }

        if (!triangles.IsEmpty)
        {
            indices = gl.GenBuffer();
            gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indices);
            gl.BufferData(BufferTargetARB.ElementArrayBuffer, triangles, BufferUsageARB.StaticDraw);
            Count = triangles.Length;
        }

        if (!vertexData.IsEmpty)
        {
            gl.BufferData(BufferTargetARB.ArrayBuffer, vertexData, BufferUsageARB.StaticDraw);
            vertexSpace = vertexData.Length;
            Count = IsIndexed ? Count : vertexData.Length / layout.Size;
        }
    }

    public VertexLayout Layout { get; }

    /// <summary>Corners to draw.</summary>
    public int Count { get; private set; }

    internal uint Array { get; private set; }

    internal bool IsIndexed => indices != 0;

    /// <summary>Takes other vertices, as effects do each frame. Only for a mesh without an index list.</summary>
    public void Replace<T>(ReadOnlySpan<T> data)
        where T : unmanaged
    {
        var bytes = MemoryMarshal.AsBytes(data);
        var gl = device.Gl;
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertices);
        vertexSpace = Math.Max(vertexSpace, bytes.Length);
        gl.BufferData(BufferTargetARB.ArrayBuffer, (nuint)vertexSpace, null, BufferUsageARB.StreamDraw);   // the driver need not wait for the last frame
        gl.BufferSubData(BufferTargetARB.ArrayBuffer, 0, bytes);
        Count = bytes.Length / Layout.Size;
    }

    public void Dispose()
    {
        if (Array == 0)
        {
            return;
        }

        device.BindMesh(0);
        device.Gl.DeleteVertexArray(Array);
        device.Gl.DeleteBuffer(vertices);
        device.Gl.DeleteBuffer(indices);
        Array = 0;
    }

    private void Describe(VertexElement element)
    {
        var (count, type, normalised) = element.Format switch
        {
            VertexFormat.Float2 => (2, VertexAttribPointerType.Float, false),
            VertexFormat.Float3 => (3, VertexAttribPointerType.Float, false),
            VertexFormat.Float4 => (4, VertexAttribPointerType.Float, false),
            VertexFormat.Byte4 => (4, VertexAttribPointerType.UnsignedByte, true),
            VertexFormat.SignedByte4 => (4, VertexAttribPointerType.Byte, true),
            _ => throw new ArgumentOutOfRangeException(nameof(element)),
        };
        device.Gl.EnableVertexAttribArray((uint)element.Location);
        device.Gl.VertexAttribPointer((uint)element.Location, count, type, normalised, (uint)Layout.Size, (void*)element.Offset);
    }
}
