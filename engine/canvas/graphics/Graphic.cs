using System.Numerics;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Engine.Canvas;

/// <summary>Something that is drawn in the interface. What comes later among brothers, and what hangs below, lies in front.</summary>
public abstract class Graphic : Behaviour
{
    public virtual Color Color { get; set; } = Color.White;

    /// <summary>Whether pointers find it. What they don't find lets them through to what lies behind.</summary>
    public bool IsPointerTarget { get; set; }

    public RectTransform Rect => (RectTransform)Transform;

    /// <summary>Draws the graphic into a box that begins at (0, 0) and has its size in units, y down.</summary>
    protected abstract void Paint(ICanvasPainter painter, Box box);

    /// <summary>Whether a pointer at this point, seen from the pivot, is on the graphic.</summary>
    protected virtual bool Covers(Vector2 point) => Rect.Rect.Contains(point);

    internal void PaintNow(ICanvasPainter painter) => Paint(painter, new Box(0, 0, Rect.Size.X, Rect.Size.Y));

    internal bool IsAt(Vector2 pixel) => Covers(Rect.FromScreen(pixel));
}
