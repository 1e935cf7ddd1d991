using Silk.NET.OpenGL;

namespace Zell.Engine.Desktop;

/// <summary>How a texture stores a pixel. Names say channels and bits; F is floating point.</summary>
public enum TextureFormat
{
    Rgba8,
    R8,
    R16,
    R16F,
    R32F,
    Rgba16F,
    R11G11B10F,
    Depth16,
    Depth24,

    /// <summary>32 bits, of which 8 are the stencil.</summary>
    DepthStencil,
}

internal static class TextureFormats
{
    public static bool IsDepth(this TextureFormat format) => format >= TextureFormat.Depth16;

    public static (InternalFormat Store, PixelFormat Pixels, PixelType Type) Gl(this TextureFormat format) => format switch
    {
        TextureFormat.Rgba8 => (InternalFormat.Rgba8, PixelFormat.Rgba, PixelType.UnsignedByte),
        TextureFormat.R8 => (InternalFormat.R8, PixelFormat.Red, PixelType.UnsignedByte),
        TextureFormat.R16 => (InternalFormat.R16, PixelFormat.Red, PixelType.UnsignedShort),
        TextureFormat.R16F => (InternalFormat.R16f, PixelFormat.Red, PixelType.HalfFloat),
        TextureFormat.R32F => (InternalFormat.R32f, PixelFormat.Red, PixelType.Float),
        TextureFormat.Rgba16F => (InternalFormat.Rgba16f, PixelFormat.Rgba, PixelType.HalfFloat),
        TextureFormat.R11G11B10F => (InternalFormat.R11fG11fB10f, PixelFormat.Rgb, PixelType.HalfFloat),
        TextureFormat.Depth16 => (InternalFormat.DepthComponent16, PixelFormat.DepthComponent, PixelType.UnsignedShort),
        TextureFormat.Depth24 => (InternalFormat.DepthComponent24, PixelFormat.DepthComponent, PixelType.UnsignedInt),
        TextureFormat.DepthStencil => (InternalFormat.Depth24Stencil8, PixelFormat.DepthStencil, PixelType.UnsignedInt248),
        _ => throw new ArgumentOutOfRangeException(nameof(format)),
    };
}
