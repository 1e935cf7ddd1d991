using SkiaSharp;

namespace Zell.Engine.Desktop;

/// <summary>A picture in ordinary memory: a screenshot, or what a test looks at. The first row is the upper one.</summary>
public sealed class Picture(int width, int height, byte[] pixels)
{
    public int Width => width;

    public int Height => height;

    /// <summary>Red, green, blue and alpha of each pixel, row by row.</summary>
    public ReadOnlySpan<byte> Pixels => pixels;

    public (byte Red, byte Green, byte Blue) this[int x, int y]
    {
        get
        {
            var at = ((y * width) + x) * 4;
            return (pixels[at], pixels[at + 1], pixels[at + 2]);
        }
    }

    /// <summary>Saves what a screen shows: nothing behind it shines through.</summary>
    public void SavePng(string path) => File.WriteAllBytes(path, ToPng(SKAlphaType.Opaque));

    /// <summary>For a picture that was drawn in memory, and leaves some of its pixels clear.</summary>
    public byte[] ToPng() => ToPng(SKAlphaType.Premul);

    private byte[] ToPng(SKAlphaType alpha)
    {
        using var image = SKImage.FromPixelCopy(new SKImageInfo(width, height, SKColorType.Rgba8888, alpha), pixels);
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    internal static Picture FromBottomUp(int width, int height, byte[] pixels)
    {
        var stride = width * 4;
        var row = new byte[stride];
        for (int low = 0, high = height - 1; low < high; low++, high--)
        {
            Buffer.BlockCopy(pixels, low * stride, row, 0, stride);
            Buffer.BlockCopy(pixels, high * stride, pixels, low * stride, stride);
            Buffer.BlockCopy(row, 0, pixels, high * stride, stride);
        }

        return new Picture(width, height, pixels);
    }
}
