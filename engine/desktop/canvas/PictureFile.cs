using System.Runtime.InteropServices;
using SkiaSharp;
using Zell.Engine.Canvas;
using Zell.Engine.Content;

namespace Zell.Engine.Desktop;

/// <summary>Pictures of the interface in the content: files of the usual kinds, such as JPEG.</summary>
public static class PictureFile
{
    /// <exception cref="ContentException">It is no picture.</exception>
    public static CanvasImage Read(ContentFile file)
    {
        using var decoded = SKBitmap.Decode(file.ReadBytes()) ?? throw new ContentException($"{file.Path} is no picture that can be read.");
        using var pixels = new SKBitmap(new SKImageInfo(decoded.Width, decoded.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul));
        using (var image = SKImage.FromBitmap(decoded))
        using (var canvas = new SKCanvas(pixels))
        {
            canvas.Clear();
            canvas.DrawImage(image, 0, 0, new SKSamplingOptions(SKFilterMode.Nearest));
        }

        var bytes = new byte[pixels.ByteCount];
        Marshal.Copy(pixels.GetPixels(), bytes, 0, bytes.Length);
        return new CanvasImage(pixels.Width, pixels.Height, bytes);
    }
}
