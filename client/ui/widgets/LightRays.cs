/*
 * Paints translucent gold triangles from the box's centre, turned by the clock alone, and then
 * discs over them.
 */
using System.Numerics;
using Zell.Engine;
using Zell.Engine.Canvas;

namespace Zell.Clankers.Ui;

/// <summary>Light that bursts out of something wonderful and slowly turns.</summary>
public sealed class LightRays : Graphic
{
    private const int Rays = 12;
    private const int Rings = 6;
    private const float HalfWidth = 0.1f;
    private const double SecondsPerTurn = 40;

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        var reach = MathF.Max(box.Width, box.Height);
        // The remainder is taken in double, so a late clock still turns smoothly: 50 seconds give
        // 0.25, a quarter turn.
        var turn = (float)(Runtime.Current.Time.Now / SecondsPerTurn % 1) * MathF.Tau;
        for (var i = 0; i < Rays; i++)
        {
            var angle = turn + (i * MathF.Tau / Rays);
            painter.Polygon([box.Centre, box.Centre + To(angle - HalfWidth, reach), box.Centre + To(angle + HalfWidth, reach)], Palette.Gold.WithAlpha(0.3f));
        }

        // Radii run from 432 down to 122; the discs overlap, so the gold grows denser towards the
        // middle.
        for (var i = Rings; i > 0; i--)
        {
            painter.Slice(box.Centre, 60 + (i * 62), 0, 360, Palette.Gold.WithAlpha(0.11f));
        }
    }

    private static Vector2 To(float angle, float reach)
    {
        var (sin, cos) = MathF.SinCos(angle);
        return new Vector2(cos, sin) * reach;
    }
}
