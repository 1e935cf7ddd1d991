using System.Numerics;
using Zell.Engine.Canvas;

namespace Zell.Clankers.Ui;

/// <summary>The ribbon on which a card hangs: two ends from the top of its rectangle that meet in the middle of its foot.</summary>
public sealed class Ribbon : Graphic
{
    private const float Width = 30;

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        painter.Line([Vector2.Zero, new Vector2(box.Centre.X - 4, box.Bottom)], Width, Palette.TangerineDeep);
        painter.Line([new Vector2(box.Right, 0), new Vector2(box.Centre.X + 4, box.Bottom)], Width, Palette.Tangerine);
    }
}
