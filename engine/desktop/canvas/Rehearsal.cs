using System.Numerics;
using SkiaSharp;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Engine.Desktop;

/// <summary>
/// Draws each kind of thing once where nobody sees it, one a frame. A graphics driver first has to translate a program for it, and
/// the picture would stand still for that long when a screen opens.
/// </summary>
internal sealed class Rehearsal(GRContext context) : IDisposable
{
    private const int Size = 256;

    private static readonly Box All = new(8, 8, 240, 160);
    private static readonly Color Paint = new(0.9f, 0.5f, 0.2f, 0.5f);
    private static readonly CanvasImage Picture = new(2, 2, new byte[16]);

    private static readonly Action<SkiaPainter>[] Kinds =
    [
        painter => painter.Fill(All, 0, Paint),
        painter => painter.Fill(All, 12, Paint),
        painter => painter.Outline(All, 12, 4, Paint),
        painter => painter.Shadow(All, 12, 9, Paint),
        painter => painter.Slice(All.Centre, 20, 0, 360, Paint),
        painter => painter.Slice(All.Centre, 20, 0, 100, Paint),
        painter => painter.Line([new(20, 20), new(200, 40), new(20, 90)], 4, Paint),
        painter => painter.Polygon([new(20, 20), new(200, 40), new(20, 90)], Paint),
        painter => painter.Shape(CanvasShape.Missing, Paint),
        painter => painter.Image(Picture, All, Color.White),
        painter => painter.Image(Picture, All, Paint),
        painter => painter.Text("abc", All.Centre, new TextStyle(22, FontWeight.SemiBold), Paint),
        painter => painter.Text("ABC", All.Centre, new TextStyle(40, FontWeight.Moulded), Paint),
    ];

    private static readonly Action<SkiaPainter>[] Places =
    [
        _ => { },
        painter => painter.Clip(All, 12),
        painter => painter.Transform(Matrix3x2.CreateRotation(0.05f)),
    ];

    private readonly SKSurface surface = SKSurface.Create(
        context, true, new SKImageInfo(Size, Size, SKColorType.Rgba8888), 0, GRSurfaceOrigin.BottomLeft);

    private int next;

    public bool IsOver => next == Kinds.Length * Places.Length;

    public void Continue(SkiaPainter painter)
    {
        painter.Begin(surface.Canvas);
        Places[next % Places.Length](painter);
        Kinds[next / Places.Length](painter);
        painter.End();
        next++;
    }

    public void Dispose() => surface.Dispose();
}
