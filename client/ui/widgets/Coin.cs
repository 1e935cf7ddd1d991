/*
 * Draws a coin from stacked discs with a stamp on top. The static Paint does the drawing at any
 * place and radius; the override calls it with the box's centre and half its shorter side.
 */
using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Clankers.Ui;

/// <summary>A coin.</summary>
public sealed class Coin : Graphic
{
    private static readonly CanvasShape Stamp = new(
        "+ M5.6 12A6.4 6.4 0 1 1 18.4 12A6.4 6.4 0 1 1 5.6 12Z|s4.4 M12 4V20M5.07 8L18.93 16M5.07 16L18.93 8|- M9.2 12A2.8 2.8 0 1 1 14.8 12A2.8 2.8 0 1 1 9.2 12Z");

    private static readonly Color Rim = Color.Lerp(Palette.Gold, Palette.GoldDeep, 0.45f);
    private static readonly Color Face = Color.Lerp(Palette.Gold, Color.White, 0.25f);
    private static readonly Color Stamped = Color.Lerp(Palette.Gold, Palette.GoldDeep, 0.8f);

    /// <summary>Whether it lies on something gold, and needs an edge.</summary>
    public bool IsOnGold { get; set; }

    public static void Paint(ICanvasPainter painter, Vector2 centre, float radius, bool isOnGold = false)
    {
        // Reaches beyond the given radius: from 1.13 radii above the centre to 1.27 below. The
        // coin itself spans 1 to 1.14, so the edge is 0.13 wide at both ends.
        if (isOnGold)
        {
            Disc(0.07f, 1.2f, Palette.Ink);
        }

        // The order matters, as each disc covers those before it. This one lies 0.14 radii lower,
        // so only a crescent of it shows below the gold.
        Disc(0.14f, 1, Palette.GoldDeep);
        Disc(0, 1, Palette.Gold);
        Disc(0, 0.72f, Rim);
        Disc(0.07f, 0.66f, Face);
        painter.Save();
        var size = radius * 1.15f;
        // Puts the shape's point (12, 12) on the centre, a little lowered. With radius 40 the size
        // is 46, and 12 * 46 / 24 = 23 undoes the shift by half the size.
        painter.Transform(Matrix3x2.CreateScale(size / 24) * Matrix3x2.CreateTranslation(centre - new Vector2(size / 2) + new Vector2(0, radius * 0.04f)));
        painter.Shape(Stamp, Stamped);
        painter.Restore();

        void Disc(float down, float share, Color color) => painter.Slice(centre + new Vector2(0, radius * down), radius * share, 0, 360, color);
    }

    protected override void Paint(ICanvasPainter painter, Box box) => Paint(painter, box.Centre, MathF.Min(box.Width, box.Height) / 2, IsOnGold);
}
