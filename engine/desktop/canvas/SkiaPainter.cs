using SkiaSharp;

namespace Zell.Engine.Desktop;

/// <summary>Draws the interface with Skia. Between <see cref="Begin"/> and <see cref="End"/> only, as nothing is kept.</summary>
public sealed class SkiaPainter : IDisposable
{
    private readonly TextRuns texts = new();
    private readonly SKPaint paint = new() { IsAntialias = true };
    private SKCanvas? canvas;

    private SKCanvas Canvas => canvas ?? throw new InvalidOperationException("The canvas is drawn on only while it is open.");

    public void FillRoundRectangle(float x, float y, float width, float height, float radius, uint colour)
    {
        paint.Color = new SKColor(colour);
        Canvas.DrawRoundRect(x, y, width, height, radius, radius, paint);
    }

    /// <summary>A line of text around a middle height; gives its width.</summary>
    public float Text(string text, float x, float y, float size, uint colour, string face = "Inter-Bold")
    {
        var run = texts.Get(text, Fonts.Shared[face], size, 0);
        if (run.Blob is not null)
        {
            paint.Color = new SKColor(colour);
            Canvas.DrawText(run.Blob, x, y + (size * 0.364f), paint);
        }

        return run.Width;
    }

    public float MeasureText(string text, float size, string face = "Inter-Bold") => texts.Get(text, Fonts.Shared[face], size, 0).Width;

    public void Dispose()
    {
        texts.Dispose();
        paint.Dispose();
    }

    internal void Begin(SKCanvas on)
    {
        canvas = on;
        canvas.Save();
    }

    internal void End()
    {
        Canvas.Restore();
        canvas = null;
        texts.EndFrame();
    }
}
