using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Engine.Canvas;

/// <summary>Something that the player uses: it can be pointed at, pressed, and chosen with keys.</summary>
public abstract class Control : Graphic, IPointerDownHandler, IPointerUpHandler, IPointerHoverHandler
{
    /// <summary>The least size of a place for a finger, in units.</summary>
    private const float LeastTouch = 88;
    private const float SecondsDown = 0.06f;
    private const float SecondsUp = 0.12f;

    protected Control() => IsPointerTarget = true;

    public bool IsInteractable { get; set; } = true;

    /// <summary>Whether it can be used now: it and everything above allow it.</summary>
    public bool IsUsable
    {
        get
        {
            var isUsable = IsInteractable && IsRunning;
            for (var at = Owner; isUsable && at is not null; at = at.Parent)
            {
                isUsable = CanvasWalk.Find<CanvasGroup>(at) is not { IsInteractable: false } && !CanvasWalk.IsHidden(at);
            }

            return isUsable;
        }
    }

    /// <summary>Whether keys can come here. What only pointers need, such as the surroundings of a popup, is left out.</summary>
    public bool TakesFocus { get; set; } = true;

    public bool IsPressed { get; private set; }

    /// <summary>Whether the mouse is over it.</summary>
    public bool IsHovered { get; private set; }

    /// <summary>Whether keys go to it.</summary>
    public bool IsFocused { get; private set; }

    /// <summary>Whether the player sees that: not after a click, only when he moves with keys.</summary>
    public bool ShowsFocus => IsFocused && Runtime.Current.Canvases.ShowsFocus;

    /// <summary>How far it has sunk under the finger, from 0 to 1.</summary>
    public float Sink { get; private set; }

    public virtual void OnPointerDown(PointerEvent pointer)
    {
        IsPressed = IsUsable;
        pointer.Use();
    }

    public virtual void OnPointerUp(PointerEvent pointer) => IsPressed = false;

    public virtual void OnPointerHover(bool isOver) => IsHovered = isOver && IsUsable;

    /// <summary>Does what a click does, for keys.</summary>
    public virtual void Submit()
    {
    }

    /// <summary>Takes an arrow key for itself; false lets it move to the next control.</summary>
    public virtual bool TakeArrow(Vector2 direction) => false;

    /// <summary>Shows that a key pressed it.</summary>
    protected void ShowPress() => Sink = IsUsable ? 1 : Sink;

    internal void ChangeFocus(bool isFocused)
    {
        IsFocused = isFocused;
        OnFocus(isFocused);
    }

    protected virtual void OnFocus(bool isFocused)
    {
    }

    protected override void OnUpdate()
    {
        var delta = Runtime.Current.Time.DeltaTime;
        Sink = Scalar.MoveTowards(Sink, IsPressed ? 1 : 0, delta / (IsPressed ? SecondsDown : SecondsUp));
    }

    protected override void OnDisable()
    {
        (IsPressed, IsHovered, Sink) = (false, false, 0);
        if (IsFocused)
        {
            Runtime.Current.Canvases.FocusOn(null);
        }
    }

    protected override bool Covers(Vector2 point)
    {
        var rect = Rect.Rect;
        var missing = Vector2.Max(Vector2.Zero, new Vector2(LeastTouch) - rect.Size) / 2;
        return point.X >= rect.X - missing.X && point.X <= rect.Right + missing.X
            && point.Y >= rect.Y - missing.Y && point.Y <= rect.Top + missing.Y;
    }
}
