using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Ui;

/// <summary>The sign of the game among other programs: a toy wheel with five nuts, one of them bright.</summary>
public static class GameIcon
{
    private const int Nuts = 5;

    public static Picture Draw(int size) => SkiaPainter.Draw(size, size, painter =>
    {
        var middle = new Vector2(size / 2f);
        painter.Slice(middle, size / 2f, 0, 360, Palette.Ink);
        painter.Slice(middle, size * 0.36f, 0, 360, Palette.Gold);
        for (var nut = 0; nut < Nuts; nut++)
        {
            var (sin, cos) = MathF.SinCos(nut * MathF.Tau / Nuts);
            painter.Slice(middle + (new Vector2(sin, -cos) * size * 0.2f), size * 0.065f, 0, 360, nut == 0 ? Palette.Tangerine : Palette.Ink);
        }
    });
}
