using SkiaSharp;
using Zell.Engine.Canvas;

namespace Zell.Engine.Desktop;

/// <summary>A shape as a picture of where it is, and the box that it fills in its own coordinates.</summary>
internal sealed record Stencil(SKImage Image, SKRect Box) : IDisposable
{
    public void Dispose() => Image.Dispose();
}

/// <summary>
/// Draws each shape once for about the size in which it is shown. Skia would work out its outline anew in every frame, which costs more
/// than all the rest of a screen.
/// </summary>
internal sealed class Stencils(Paths paths) : IDisposable
{
    /// <summary>Dots to a pixel, in each direction: a shape then moves by parts of a pixel and stays sharp.</summary>
    private const float Fineness = 2;

    /// <summary>So many sizes are kept from one to its double.</summary>
    private const float SizesPerDouble = 4;

    private readonly Kept<Key, Stencil> stencils = new();

    private readonly record struct Key(CanvasShape Shape, int Size);

    /// <param name="shape">The shape.</param>
    /// <param name="scale">Pixels to one of its units.</param>
    public Stencil Get(CanvasShape shape, float scale)
    {
        var key = new Key(shape, (int)MathF.Ceiling(MathF.Log2(scale * Fineness) * SizesPerDouble));
        return stencils.Find(key) ?? stencils.Add(key, Draw(key));
    }

    public void EndFrame() => stencils.EndFrame();

    public void Dispose() => stencils.Dispose();

    private Stencil Draw(in Key key)
    {
        var scale = MathF.Pow(2, key.Size / SizesPerDouble);
        var path = paths.Get(key.Shape);
        var box = SKRectI.Ceiling(SKRect.Inflate(SKMatrix.CreateScale(scale, scale).MapRect(path.Bounds), 1, 1), outwards: true);
        using var surface = SKSurface.Create(new SKImageInfo(box.Width, box.Height, SKColorType.Alpha8, SKAlphaType.Premul));
        using var paint = new SKPaint { IsAntialias = true };
        surface.Canvas.Translate(-box.Left, -box.Top);
        surface.Canvas.Scale(scale);
        surface.Canvas.DrawPath(path, paint);
        return new Stencil(surface.Snapshot(), new SKRect(box.Left / scale, box.Top / scale, box.Right / scale, box.Bottom / scale));
    }
}
