using Silk.NET.OpenGL;

namespace Zell.Engine.Desktop;

/// <summary>What a texture is made to.</summary>
public readonly record struct TextureDescription(int Width, int Height, TextureFormat Format)
{
    /// <summary>Samples a pixel; more than one smooths edges while drawing into it.</summary>
    public int Samples { get; init; } = 1;

    /// <summary>Blends between pixels when read; else the nearest one counts.</summary>
    public bool IsSmooth { get; init; } = true;

    /// <summary>A depth texture that answers how much of a point is in front of what it holds: a shadow map.</summary>
    public bool Compares { get; init; }

    /// <summary>Repeats beyond its edges.</summary>
    public bool Repeats { get; init; }
}

/// <summary>
/// A picture in graphics memory that can be drawn into and read. With several samples a pixel it is resolved by itself
/// when it is read.
/// </summary>
public sealed unsafe class Texture : IDisposable
{
    private readonly GraphicsDevice device;

    internal Texture(GraphicsDevice device, in TextureDescription wanted, ReadOnlySpan<byte> pixels)
    {
        // A tiny window asks for halves of halves: nothing is smaller than a pixel.
        Description = wanted with { Width = Math.Max(1, wanted.Width), Height = Math.Max(1, wanted.Height) };
        this.device = device;
        var gl = device.Gl;
        var (store, format, type) = Description.Format.Gl();
        Id = gl.GenTexture();
        device.BindTexture(0, Id);
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        var filter = (int)(Description.IsSmooth ? GLEnum.Linear : GLEnum.Nearest);
        var edge = (int)(Description.Repeats ? GLEnum.Repeat : GLEnum.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMaxLevel, 0);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, filter);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, filter);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, edge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, edge);
        if (Description.Compares)
        {
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareMode, (int)GLEnum.CompareRefToTexture);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareFunc, (int)GLEnum.Lequal);
        }

        // Last: until drivers know that there are no smaller copies of it, some make room for them.
        fixed (byte* data = pixels)
        {
            gl.TexImage2D(TextureTarget.Texture2D, 0, store, (uint)Width, (uint)Height, 0, format, type, data);
        }

        if (Description.Samples > 1)
        {
            Multisampled = gl.GenRenderbuffer();
            gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, Multisampled);
            gl.RenderbufferStorageMultisample(RenderbufferTarget.Renderbuffer, (uint)Description.Samples, store, (uint)Width, (uint)Height);
        }
    }

    public TextureDescription Description { get; }

    public int Width => Description.Width;

    public int Height => Description.Height;

    public bool IsDepth => Description.Format.IsDepth();

    public bool IsDisposed => Id == 0;

    internal uint Id { get; private set; }

    /// <summary>What is drawn into when there are several samples a pixel; else 0.</summary>
    internal uint Multisampled { get; private set; }

    internal uint ResolveFramebuffer { get; set; }

    /// <summary>Drawn into since it was last resolved.</summary>
    internal bool NeedsResolve { get; set; }

    public void Dispose()
    {
        if (Id == 0)
        {
            return;
        }

        device.Forget(this);
        device.Gl.DeleteTexture(Id);
        if (Multisampled != 0)
        {
            device.Gl.DeleteRenderbuffer(Multisampled);
            device.Gl.DeleteFramebuffer(ResolveFramebuffer);
        }

        Id = Multisampled = 0;
    }
}
