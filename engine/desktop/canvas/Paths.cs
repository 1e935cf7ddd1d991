using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;
using Zell.Engine.Canvas;
using Zell.Engine.Diagnostics;

namespace Zell.Engine.Desktop;

/// <summary>The outlines of shapes and polygons. Making one costs garbage, so each is kept while it is drawn.</summary>
internal sealed class Paths : IDisposable
{
    /// <summary>Curves of drawn lines are exact to an eighth of the shape's own unit.</summary>
    private static readonly SKMatrix LineScale = SKMatrix.CreateScale(8, 8);

    private readonly Kept<CanvasShape, SKPath> shapes = new();
    private readonly Kept<int, Polygon> polygons = new();

    private sealed class Polygon(Vector2[] points, bool isClosed, SKPath path) : IDisposable
    {
        public SKPath Path => path;

        public bool Is(ReadOnlySpan<Vector2> others, bool closed) => isClosed == closed && others.SequenceEqual(points);

        public void Dispose() => path.Dispose();
    }

    public SKPath Get(CanvasShape shape) => shapes.Find(shape) ?? shapes.Add(shape, Draw(shape));

    public SKPath Get(ReadOnlySpan<Vector2> points, bool isClosed)
    {
        var hash = new HashCode();
        hash.AddBytes(MemoryMarshal.AsBytes(points));
        hash.Add(isClosed);
        var key = hash.ToHashCode();
        if (polygons.Find(key) is { } known && known.Is(points, isClosed))
        {
            return known.Path;
        }

        using var builder = new SKPathBuilder();
        builder.AddPoly(MemoryMarshal.Cast<Vector2, SKPoint>(points), isClosed);
        return polygons.Add(key, new Polygon(points.ToArray(), isClosed, builder.Detach())).Path;
    }

    public void EndFrame()
    {
        shapes.EndFrame();
        polygons.EndFrame();
    }

    public void Dispose()
    {
        shapes.Dispose();
        polygons.Dispose();
    }

    /// <summary>Follows the steps that <see cref="CanvasShape.Drawing"/> describes.</summary>
    private static SKPath Draw(CanvasShape shape)
    {
        var result = new SKPath();
        foreach (var step in shape.Drawing.Split('|', StringSplitOptions.RemoveEmptyEntries))
        {
            if (ParseStep(step) is not { } path)
            {
                EngineLog.Error($"The shape '{shape.Name}' has a step that can't be drawn: \"{step}\".");
                continue;
            }

            using var before = result;
            using (path)
            {
                result = before.Op(path, step[0] is '+' or 's' ? SKPathOp.Union : SKPathOp.Difference) ?? new SKPath();
            }
        }

        return result;
    }

    private static SKPath? ParseStep(string step)
    {
        var blank = step.IndexOf(' ');
        if (blank < 1 || SKPath.ParseSvgPathData(step[(blank + 1)..]) is not { } path)
        {
            return null;
        }

        if (step[0] is '+' or '-')
        {
            return path;
        }

        using (path)
        {
            if (step[0] is not ('s' or 'x') || !float.TryParse(step.AsSpan(1, blank - 1), CultureInfo.InvariantCulture, out var width))
            {
                return null;
            }

            using var pen = new SKPaint
            {
                Style = SKPaintStyle.Stroke, StrokeWidth = width, StrokeCap = SKStrokeCap.Round, StrokeJoin = SKStrokeJoin.Round,
            };
            return pen.GetFillPath(path, LineScale);
        }
    }
}
