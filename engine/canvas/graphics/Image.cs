using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Engine.Canvas;

/// <summary>A picture or a shape that fills its rectangle; without either, plain colour. Part of it can be left out, as bars do.</summary>
public class Image : Graphic
{
    public CanvasImage? Picture { get; set; }

    public CanvasShape? Shape { get; set; }

    /// <summary>The width and height on which the shape was drawn.</summary>
    public float ShapeGrid { get; set; } = 24;

    public float Radius { get; set; }

    /// <summary>How much is shown, from the left: 0 to 1.</summary>
    public float FillAmount { get; set; } = 1;

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        var amount = Scalar.Saturate(FillAmount);
        if (amount == 0)
        {
            return;
        }

        if (amount < 1)
        {
            painter.Clip(box with { Width = box.Width * amount });
        }

        if (Picture is not null)
        {
            if (Radius > 0)
            {
                painter.Clip(box, Radius);
            }

            painter.Image(Picture, box, Color);
        }
        else if (Shape is not null)
        {
            painter.Transform(Matrix3x2.CreateScale(box.Width / ShapeGrid, box.Height / ShapeGrid));
            painter.Shape(Shape, Color);
        }
        else
        {
            painter.Fill(box, Radius, Color);
        }
    }
}
