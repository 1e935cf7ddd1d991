namespace Zell.Engine.Canvas;

// What a behaviour implements to hear of pointers. An event goes to the nearest object, from the touched one upwards, that has
// a handler for it; there all handlers get it.

public interface IPointerDownHandler
{
    void OnPointerDown(PointerEvent pointer);
}

/// <summary>Told when the pointer is lifted, wherever that is, if the press came here.</summary>
public interface IPointerUpHandler
{
    void OnPointerUp(PointerEvent pointer);
}

/// <summary>Told when a pointer is pressed and lifted over the object.</summary>
public interface IPointerClickHandler
{
    void OnPointerClick(PointerEvent pointer);
}

/// <summary>Told of a press from which a drag may follow.</summary>
public interface IPotentialDragHandler
{
    void OnPotentialDrag(PointerEvent pointer);
}

public interface IBeginDragHandler
{
    void OnBeginDrag(PointerEvent pointer);
}

/// <summary>Only objects with this handler are dragged.</summary>
public interface IDragHandler
{
    void OnDrag(PointerEvent pointer);
}

public interface IEndDragHandler
{
    void OnEndDrag(PointerEvent pointer);
}

/// <summary>Told when the mouse comes over the object and when it leaves.</summary>
public interface IPointerHoverHandler
{
    void OnPointerHover(bool isOver);
}
