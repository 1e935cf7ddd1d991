using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Clankers.Tests.Canvas;

/// <summary>Notes where things end up on the screen.</summary>
internal sealed class RecordingPainter : ICanvasPainter
{
    private readonly Stack<(Matrix3x2 Matrix, float Alpha)> saved = [];
    private Matrix3x2 matrix = Matrix3x2.Identity;
    private float alpha = 1;

    public List<string> Calls { get; } = [];

    public bool IsSilent { get; set; }

    public void Save() => saved.Push((matrix, alpha));

    public void Restore() => (matrix, alpha) = saved.Pop();

    public void Transform(in Matrix3x2 matrix) => this.matrix = matrix * this.matrix;

    public void Fade(float opacity) => alpha *= opacity;

    public void Clip(in Box box, float radius = 0)
    {
    }

    public void Fill(in Box box, float radius, Color color)
    {
        if (!IsSilent)
        {
            var from = Vector2.Transform(new Vector2(box.X, box.Y), matrix);
            var to = Vector2.Transform(new Vector2(box.Right, box.Bottom), matrix);
            Calls.Add($"fill {from.X},{from.Y} to {to.X},{to.Y} at {alpha}");
        }
    }

    public void Outline(in Box box, float radius, float width, Color color)
    {
    }

    public void Shadow(in Box box, float radius, float blur, Color color)
    {
    }

    public void Slice(Vector2 centre, float radius, float from, float degrees, Color color)
    {
    }

    public void Polygon(ReadOnlySpan<Vector2> corners, Color color)
    {
    }

    public void Line(ReadOnlySpan<Vector2> points, float width, Color color)
    {
    }

    public void Shape(CanvasShape shape, Color color)
    {
    }

    public void Image(CanvasImage image, in Box box, Color tint)
    {
    }

    public void Text(string text, Vector2 start, in TextStyle style, Color color)
    {
        if (!IsSilent)
        {
            Calls.Add($"text {text} {style.Size:0.0}");
        }
    }

    public float Measure(string text, in TextStyle style) => text.Length * style.Size / 2;
}
