/*
 * Paints a filled ground and over it a dashed edge, set 3 units in from the box. Paint has Side
 * lay dashes along the four straight stretches, which leave out the corner radius at both ends,
 * and Corner bend one dash into each corner.
 */
using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Clankers.Ui;

/// <summary>A place for a card that nobody has yet: dark, with a dashed edge.</summary>
public sealed class FreeCard : Graphic
{
    private const float Radius = 24;
    private const float Dash = 14;
    private const float Gap = 15;

    private static readonly Color Ground = Palette.Ink.WithAlpha(0.43f);
    private static readonly Color Edge = Palette.Paper.WithAlpha(0.75f);

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        painter.Fill(box, Radius, Ground);
        var inside = box.Grown(-3);
        Side(painter, new Vector2(inside.X + Radius, inside.Y), Vector2.UnitX, inside.Width - (2 * Radius));
        Side(painter, new Vector2(inside.X + Radius, inside.Bottom), Vector2.UnitX, inside.Width - (2 * Radius));
        Side(painter, new Vector2(inside.X, inside.Y + Radius), Vector2.UnitY, inside.Height - (2 * Radius));
        Side(painter, new Vector2(inside.Right, inside.Y + Radius), Vector2.UnitY, inside.Height - (2 * Radius));
        // The directions are 45, 135, 225 and 315 degrees, one for each corner.
        for (var corner = 0; corner < 4; corner++)
        {
            Corner(painter, inside, (0.5f + corner) * MathF.PI / 2);
        }
    }

    /// <summary>One dash in the middle of a round corner, which lies in that direction.</summary>
    private static void Corner(ICanvasPainter painter, Box inside, float angle)
    {
        Span<Vector2> dash = stackalloc Vector2[5];
        var (sin, cos) = MathF.SinCos(angle);
        // The middle of the corner's circle, one Radius in from both edges. The signs of cosine
        // and sine choose the corner, so the angle must not lie along an axis.
        var centre = inside.Centre + new Vector2(MathF.CopySign((inside.Width / 2) - Radius, cos), MathF.CopySign((inside.Height / 2) - Radius, sin));
        // Five points spread evenly about the angle, from -0.5 to 0.5 of Dash / Radius, about 0.58
        // radians; along the arc that is as long as a straight dash.
        for (var i = 0; i < dash.Length; i++)
        {
            (sin, cos) = MathF.SinCos(angle + (Dash / Radius * ((i / 4f) - 0.5f)));
            dash[i] = centre + (Radius * new Vector2(cos, sin));
        }

        painter.Line(dash, 4, Edge);
    }

    private static void Side(ICanvasPainter painter, Vector2 from, Vector2 way, float length)
    {
        // A row has one gap fewer than dashes, hence the added Gap. Length 200 gives 215 / 29,
        // rounded to 7 dashes.
        var count = Math.Max(1, (int)MathF.Round((length + Gap) / (Dash + Gap)));
        // Stretches the gaps so that the last dash ends exactly at the side's end: (200 - 14) / 6
        // = 31 per step, so gaps of 17. With a single dash the Max avoids a division by zero, and
        // the step goes unused.
        var step = (length - Dash) / Math.Max(1, count - 1);
        for (var i = 0; i < count; i++)
        {
            var start = from + (way * (i * step));
            painter.Line([start, start + (way * Dash)], 4, Edge);
        }
    }
}
