using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Clankers.Ui;

/// <summary>A ring of dashes on the ground: something may stand here.</summary>
public sealed class FreePlace : Graphic
{
    private const int Dashes = 14;
    private const int Points = 5;
    private const float Thickness = 6;

    private static readonly Color Below = Palette.Ink.WithAlpha(0.43f);

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        Paint(painter, box.Moved(0, 3), Below);
        Paint(painter, box, Palette.Paper);
    }

    /// <summary>Evenly long dashes, although the ring is flat.</summary>
    private static void Paint(ICanvasPainter painter, Box box, Color color)
    {
        Span<Vector2> dash = stackalloc Vector2[Points];
        var half = new Vector2(box.Width, box.Height) / 2;
        for (var i = 0; i < Dashes; i++)
        {
            for (var point = 0; point < Points; point++)
            {
                var part = (i + (0.55f * point / (Points - 1))) / Dashes;
                dash[point] = box.Centre + (half * OnFlatRing(part));
            }

            painter.Line(dash, Thickness, color);
        }
    }

    /// <summary>A point of the unit ring; parts near the sides are closer together there, where the flat ring is steep.</summary>
    private static Vector2 OnFlatRing(float part)
    {
        var turn = part * MathF.Tau;
        var angle = turn + (0.28f * MathF.Sin(2 * turn));
        return new Vector2(MathF.Cos(angle), MathF.Sin(angle));
    }
}
