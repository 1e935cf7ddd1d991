using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Clankers.Ui;

/// <summary>The two flaps of a toy box, which close over the picture.</summary>
public sealed class Flaps : Graphic
{
    private const float StripeEvery = 160;
    private const float StripeWidth = 70;
    private const float StripeLean = 180;

    private static readonly Color Lower = Color.Lerp(Palette.Tangerine, Palette.TangerineDeep, 0.14f);
    private static readonly Color LowerEdge = Color.Hex(0xFFA36E);
    private static readonly Color Stripe = Color.White.WithAlpha(0.08f);

    /// <summary>From 0, nothing is seen of them, to 1.</summary>
    public float Closed { get; set; }

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        var closed = Scalar.Saturate(Closed);
        if (closed <= 0)
        {
            return;
        }

        var height = box.Height / 2 * closed;
        Paint(painter, new Box(0, 0, box.Width, height), isUpper: true);
        Paint(painter, new Box(0, box.Height - height, box.Width, height), isUpper: false);
    }

    protected override bool Covers(Vector2 point) => Closed > 0 && base.Covers(point);

    private static void Paint(ICanvasPainter painter, Box flap, bool isUpper)
    {
        painter.Shadow(flap.Moved(0, 8), 0, 9, Palette.Shadow);
        painter.Save();
        painter.Clip(flap);
        painter.Fill(flap, 0, isUpper ? Palette.Tangerine : Lower);
        var lean = isUpper ? -StripeLean : StripeLean;
        for (var x = -StripeLean; x < flap.Width + StripeLean; x += StripeEvery)
        {
            painter.Polygon(
                [new(x, flap.Y), new(x + StripeWidth, flap.Y), new(x + StripeWidth + lean, flap.Bottom), new(x + lean, flap.Bottom)], Stripe);
        }

        painter.Fill(
            isUpper ? flap with { Y = flap.Bottom - 10, Height = 10 } : flap with { Height = 4 }, 0, isUpper ? Palette.TangerineDeep : LowerEdge);
        painter.Restore();
    }
}
