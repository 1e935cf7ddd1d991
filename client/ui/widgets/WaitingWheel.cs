/*
 * Paints a disc, a hub over it and nuts on that, turned by real time, so no angle is stored
 * between frames.
 */
using System.Numerics;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Clankers.Ui;

/// <summary>A wheel with five nuts, one of them bright, that turns while something is awaited.</summary>
public sealed class WaitingWheel : Graphic
{
    private const double SecondsPerTurn = 0.9;
    private const int Nuts = 5;

    public override Color Color { get; set; } = Palette.Ink;

    public Color Hub { get; set; } = Palette.PaperShade;

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        var radius = MathF.Min(box.Width, box.Height) / 2;
        var turned = (float)(Runtime.Current.Time.RealTimeSinceStart / SecondsPerTurn % 1);
        painter.Slice(box.Centre, radius, 0, 360, Color);
        painter.Slice(box.Centre, radius * 0.68f, 0, 360, Hub);
        for (var i = 0; i < Nuts; i++)
        {
            // With turned at 0, nut 0 stands at the top; at 0.25 it is on the right, so the wheel
            // turns clockwise.
            var (sin, cos) = MathF.SinCos(((float)i / Nuts + turned) * MathF.Tau);
            var place = box.Centre + (new Vector2(sin, -cos) * radius * 0.4f);
            // The bright nut reaches 0.4 + 0.16 = 0.56 of the radius, within the hub's 0.68.
            painter.Slice(place, radius * (i == 0 ? 0.16f : 0.1f), 0, 360, i == 0 ? Palette.Tangerine : Color);
        }
    }
}
