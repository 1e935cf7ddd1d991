using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Clankers.Ui;

/// <summary>A disc of which a slice is shown. As it gets less, it is eaten clockwise from the top.</summary>
public sealed class Pie : Image
{
    protected override void Paint(ICanvasPainter painter, Box box)
    {
        var degrees = 360 * Scalar.Saturate(FillAmount);
        if (degrees > 0)
        {
            painter.Slice(box.Centre, box.Width / 2, 360 - degrees, degrees, Color);
        }
    }
}
