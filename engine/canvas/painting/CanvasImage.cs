using Zell.Engine.Content;

namespace Zell.Engine.Canvas;

/// <summary>A picture in memory, made by code or read from the content: red, green, blue and alpha of each pixel, not multiplied with each other, the upper row first.</summary>
public sealed class CanvasImage : DataAsset
{
    private readonly byte[] pixels;

    public CanvasImage(int width, int height, byte[] pixels)
    {
        if (pixels.Length != width * height * 4)
        {
            throw new ArgumentException($"{width} x {height} pixels take {width * height * 4} bytes, not {pixels.Length}.", nameof(pixels));
        }

        (Width, Height, this.pixels) = (width, height, pixels);
    }

    public int Width { get; }

    public int Height { get; }

    /// <summary>Grows with every change, so that painters know when their own copy is old.</summary>
    public int Version { get; private set; }

    public ReadOnlySpan<byte> Pixels => pixels;

    /// <summary>The pixels, to be written now.</summary>
    public Span<byte> Change()
    {
        Version++;
        return pixels;
    }
}
