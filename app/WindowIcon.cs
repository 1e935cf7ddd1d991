using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Desktop;

namespace Zell.Clankers.App;

/// <summary>The sign of the game among other programs: a toy wheel with five nuts, one of them bright.</summary>
internal static class WindowIcon
{
    private const int Size = 128;
    private const int Nuts = 5;

    public static Picture Draw() => SkiaPainter.Draw(Size, Size, static painter =>
    {
        var middle = new Vector2(Size / 2);
        painter.Slice(middle, Size / 2, 0, 360, Palette.Ink);
        painter.Slice(middle, Size * 0.36f, 0, 360, Palette.Gold);
        for (var nut = 0; nut < Nuts; nut++)
        {
            var (sin, cos) = MathF.SinCos(nut * MathF.Tau / Nuts);
            painter.Slice(middle + (new Vector2(sin, -cos) * Size * 0.2f), Size * 0.065f, 0, 360, nut == 0 ? Palette.Tangerine : Palette.Ink);
        }
    });
}
