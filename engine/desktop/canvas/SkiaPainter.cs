using System.Numerics;
using SkiaSharp;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Engine.Desktop;

/// <summary>Draws the interface with Skia: into the window, or into memory for tests that need no graphics.</summary>
public sealed class SkiaPainter : ICanvasPainter, IDisposable
{
    /// <summary>From the middle of a capital letter down to the line, for a size of 1.</summary>
    private const float HalfCapital = 0.364f;

    /// <summary>So many times its blur a shadow reaches beyond its box.</summary>
    private const float ShadowReach = 3;

    private static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear, SKMipmapMode.Linear);
    private static readonly SKSamplingOptions Plain = new(SKFilterMode.Linear);

    private readonly TextRuns texts = new();
    private readonly Paths paths = new();
    private readonly Stencils stencils;
    private readonly Kept<CanvasImage, KeptImage> images = new();
    private readonly Kept<uint, SKColorFilter> tints = new();
    private readonly Kept<ShadowKey, SKImage> shadows = new();
    private readonly Stack<float> opacities = new();
    private readonly SKRoundRect clip = new();
    private readonly SKPaint fill = new() { IsAntialias = true };
    private readonly SKPaint line = new()
    {
        IsAntialias = true, Style = SKPaintStyle.Stroke, StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round,
    };

    private readonly SKPaint swollen = new() { IsAntialias = true, Style = SKPaintStyle.StrokeAndFill, StrokeJoin = SKStrokeJoin.Round };
    private SKCanvas? canvas;
    private float opacity = 1;

    public SkiaPainter() => stencils = new Stencils(paths);

    private readonly record struct ShadowKey(float Radius, float Blur);

    private sealed record KeptImage(SKImage Image, int Version) : IDisposable
    {
        public void Dispose() => Image.Dispose();
    }

    private SKCanvas Canvas => canvas ?? throw new InvalidOperationException("The canvas is drawn on only while it is open.");

    /// <summary>Draws a picture in memory, without any graphics card.</summary>
    public static Picture Draw(int width, int height, Action<SkiaPainter> draw)
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using var painter = new SkiaPainter();
        painter.Begin(surface.Canvas);
        draw(painter);
        painter.End();
        using var pixels = surface.PeekPixels();
        return new Picture(width, height, pixels.GetPixelSpan().ToArray());
    }

    public void Save()
    {
        Canvas.Save();
        opacities.Push(opacity);
    }

    public void Restore()
    {
        Canvas.Restore();
        opacity = opacities.Pop();
    }

    public void Transform(in Matrix3x2 matrix) => Canvas.Concat(new SKMatrix(
        matrix.M11, matrix.M21, matrix.M31,
        matrix.M12, matrix.M22, matrix.M32,
        0, 0, 1));

    public void Fade(float by) => opacity *= by;

    public void Clip(in Box box, float radius = 0)
    {
        if (radius <= 0)
        {
            Canvas.ClipRect(Rectangle(box), SKClipOperation.Intersect, antialias: true);
            return;
        }

        radius = Corner(box, radius);
        clip.SetRect(Rectangle(box), radius, radius);
        Canvas.ClipRoundRect(clip, SKClipOperation.Intersect, antialias: true);
    }

    public void Fill(in Box box, float radius, Color color)
    {
        if (HasSize(box))
        {
            Rounded(box, radius, With(fill, color));
        }
    }

    public void Outline(in Box box, float radius, float width, Color color)
    {
        if (HasSize(box))
        {
            line.StrokeWidth = width;
            Rounded(box, radius, With(line, color));
        }
    }

    public void Shadow(in Box box, float radius, float blur, Color color)
    {
        if (!HasSize(box))
        {
            return;
        }

        if (blur <= 0)
        {
            Rounded(box, radius, With(fill, color));
            return;
        }

        var key = new ShadowKey(Corner(box, radius), blur);
        var kept = shadows.Find(key) ?? shadows.Add(key, DrawShadow(key));
        var middle = kept.Width / 2;
        var stretched = SKRectI.Create(middle, middle, 1, 1);
        Canvas.DrawImageNinePatch(kept, stretched, Rectangle(box.Grown(blur * ShadowReach)), SKFilterMode.Linear, With(fill, color));
    }

    public void Slice(Vector2 centre, float radius, float from, float degrees, Color color)
    {
        if (MathF.Abs(degrees) >= 360)
        {
            Canvas.DrawCircle(centre.X, centre.Y, radius, With(fill, color));
        }
        else if (degrees != 0 && radius > 0)
        {
            var disc = SKRect.Create(centre.X - radius, centre.Y - radius, radius * 2, radius * 2);
            Canvas.DrawArc(disc, from - 90, degrees, useCenter: true, With(fill, color));
        }
    }

    public void Polygon(ReadOnlySpan<Vector2> corners, Color color)
    {
        if (corners.Length > 2)
        {
            Canvas.DrawPath(paths.Get(corners, isClosed: true), With(fill, color));
        }
    }

    public void Line(ReadOnlySpan<Vector2> points, float width, Color color)
    {
        if (points.Length > 0)
        {
            line.StrokeWidth = width;
            Canvas.DrawPath(paths.Get(points, isClosed: false), With(line, color));
        }
    }

    public void Shape(CanvasShape shape, Color color)
    {
        var matrix = Canvas.TotalMatrix;
        var scale = MathF.Sqrt(MathF.Abs((matrix.ScaleX * matrix.ScaleY) - (matrix.SkewX * matrix.SkewY)));
        if (scale > 0)
        {
            var stencil = stencils.Get(shape, scale);
            Canvas.DrawImage(stencil.Image, stencil.Box, Plain, With(fill, color));
        }
    }

    public void Image(CanvasImage image, in Box box, Color tint)
    {
        if (!HasSize(box) || image.Width == 0 || image.Height == 0)
        {
            return;
        }

        var kept = images.Find(image);
        if (kept is null || kept.Version != image.Version)
        {
            var info = new SKImageInfo(image.Width, image.Height, SKColorType.Rgba8888, SKAlphaType.Unpremul);
            kept = images.Add(image, new KeptImage(SKImage.FromPixelCopy(info, image.Pixels), image.Version));
        }

        var colour = tint.WithAlpha(1).ToArgb();
        if (colour != 0xFFFFFFFF)
        {
            fill.ColorFilter = tints.Find(colour)
                ?? tints.Add(colour, SKColorFilter.CreateBlendMode(new SKColor(colour), SKBlendMode.Modulate));
        }

        Canvas.DrawImage(kept.Image, Rectangle(box), Smooth, With(fill, tint));
        fill.ColorFilter = null;
    }

    public void Text(string text, Vector2 start, in TextStyle style, Color color)
    {
        if (Run(text, style).Blob is { } blob)
        {
            var isMoulded = style.Weight == FontWeight.Moulded;
            swollen.StrokeWidth = style.Size * 0.036f;
            Canvas.DrawText(blob, start.X, start.Y + (style.Size * HalfCapital), With(isMoulded ? swollen : fill, color));
        }
    }

    public float Measure(string text, in TextStyle style) => Run(text, style).Width;

    public void Dispose()
    {
        texts.Dispose();
        stencils.Dispose();
        paths.Dispose();
        images.Dispose();
        tints.Dispose();
        shadows.Dispose();
        clip.Dispose();
        fill.Dispose();
        line.Dispose();
        swollen.Dispose();
    }

    internal void Begin(SKCanvas on)
    {
        canvas = on;
        opacity = 1;
        canvas.Save();
    }

    internal void End()
    {
        Canvas.RestoreToCount(1);
        canvas = null;
        opacities.Clear();
        texts.EndFrame();
        stencils.EndFrame();
        paths.EndFrame();
        images.EndFrame();
        tints.EndFrame();
        shadows.EndFrame();
    }

    /// <summary>
    /// The smallest one with such corners: what is between them gets stretched. Blurring is slow, and for boxes that are tilted Skia
    /// would do it in each frame anew.
    /// </summary>
    private static SKImage DrawShadow(in ShadowKey key)
    {
        var margin = key.Blur * ShadowReach;
        var corner = (int)MathF.Ceiling(margin + MathF.Max(key.Blur * 2, key.Radius + key.Blur));
        var size = (2 * corner) + 1;
        using var surface = SKSurface.Create(new SKImageInfo(size, size, SKColorType.Alpha8, SKAlphaType.Premul));
        using var blur = SKMaskFilter.CreateBlur(SKBlurStyle.Normal, key.Blur);
        using var paint = new SKPaint { IsAntialias = true, MaskFilter = blur };
        surface.Canvas.DrawRoundRect(SKRect.Create(margin, margin, size - (2 * margin), size - (2 * margin)), key.Radius, key.Radius, paint);
        return surface.Snapshot();
    }

    private static bool HasSize(in Box box) => box is { Width: > 0, Height: > 0 };

    private static SKRect Rectangle(in Box box) => SKRect.Create(box.X, box.Y, box.Width, box.Height);

    private static float Corner(in Box box, float radius) => MathF.Min(radius, MathF.Min(box.Width, box.Height) / 2);

    private TextRun Run(string text, in TextStyle style) => texts.Get(text, Fonts.Shared.Face(style.Weight), style.Size, style.Spacing);

    private void Rounded(in Box box, float radius, SKPaint paint)
    {
        radius = Corner(box, radius);
        Canvas.DrawRoundRect(Rectangle(box), radius, radius, paint);
    }

    private SKPaint With(SKPaint paint, Color color)
    {
        paint.Color = new SKColor(color.WithAlpha(color.A * opacity).ToArgb());
        return paint;
    }
}
