namespace Zell.Engine.Canvas;

/// <summary>Draws nothing, but pointers find it: a place for the fingers that drive, or for a click beside a card.</summary>
public class TouchArea : Graphic
{
    public TouchArea() => IsPointerTarget = true;

    protected override void Paint(ICanvasPainter painter, Box box)
    {
    }
}
