namespace Zell.Engine.Canvas;

/// <summary>A flat surface: a card, a chip, or the whole screen behind a popup.</summary>
public class Panel : Graphic
{
    public float Radius { get; set; }

    /// <summary>Width of a line around it, drawn inside; 0 for none.</summary>
    public float Border { get; set; }

    public Maths.Color BorderColor { get; set; } = Palette.Ink;

    /// <summary>Whether it lies above what is behind it, as cards do.</summary>
    public bool HasShadow { get; set; }

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        if (HasShadow)
        {
            painter.Shadow(box.Moved(0, 8), Radius, 9, Palette.Shadow);
        }

        // Surface and line end on the same edge, or the surface would shimmer through at the corners.
        var inside = box.Grown(-Border / 2);
        var radius = Radius - (Border / 2);
        painter.Fill(inside, radius, Color);
        if (Border > 0)
        {
            painter.Outline(inside, radius, Border, BorderColor);
        }
    }
}
