using System.Numerics;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Input;

/// <summary>
/// A part of the screen from which a finger drives. It follows one finger at a time and tells the widgets that this finger presses.
/// </summary>
public sealed class InputWidgetContainer : Behaviour, IPotentialDragHandler, IPointerDownHandler, IPointerUpHandler, IDragHandler
{
    private const int NoPointer = -1;

    public RectTransform containerAreaRect = null!;

    private readonly List<InputWidget> widgets = [];
    private readonly List<InputWidget> pressedWidgets = [];
    private readonly InputEventsEmulator inputEventsEmulator;
    private int pointerId = NoPointer;

    public InputWidgetContainer() => inputEventsEmulator = new InputEventsEmulator(this);

    /// <summary>Whether the area hangs in the lower right corner of the screen instead of the lower left one.</summary>
    public bool IsLeftHanded
    {
        get => containerAreaRect.Pivot.X > 0.999f;
        set => SetLeftHanded(value);
    }

    public bool IsAnyWidgetPressed => pressedWidgets.Count > 0;

    /// <summary>The pixels of the screen that a rectangle covers.</summary>
    public static Rect GetRectWorldBounds(RectTransform rect)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        return new Rect(corners[0].X, corners[0].Y, corners[2].X - corners[1].X, corners[1].Y - corners[0].Y);
    }

    /// <summary>The pixels that a rectangle would cover if its pivot lay at a point, in units, seen from the lower left corner.</summary>
    public static Rect GetRectWorldBounds(Vector2 rectPosition, RectTransform rect)
    {
        var scale = Runtime.Current.Canvases.ScaleFactor;
        var size = rect.Size * scale;
        var corner = (rectPosition * scale) - (rect.Pivot * size);
        return new Rect(corner.X, corner.Y, size.X, size.Y);
    }

    public static bool IsScreenPositionInsideRect(Vector2 screenPosition, RectTransform rect) =>
        GetRectWorldBounds(rect).Contains(screenPosition);

    public void SetLeftHanded(bool leftHanded) =>
        containerAreaRect.AnchorMin = containerAreaRect.AnchorMax = containerAreaRect.Pivot = new Vector2(leftHanded ? 1 : 0, 0);

    public void RegisterWidget(InputWidget widget)
    {
        if (!widgets.Contains(widget))
        {
            widgets.Add(widget);
        }
    }

    public void UnRegisterWidget(InputWidget widget) => widgets.Remove(widget);

    public bool IsWidgetPressed(InputWidget widget) => pressedWidgets.Contains(widget);

    public bool IsScreenPositionInsideContainerAreaRect(Vector2 screenPosition) =>
        IsScreenPositionInsideRect(screenPosition, containerAreaRect);

    /// <summary>The place nearest to a point where the bounds of a widget lie within the area.</summary>
    public Vector2 ClampPositionInsideContainerRect(InputWidget inputWidget, Vector2 position)
    {
        var area = GetRectWorldBounds(containerAreaRect);
        var place = inputWidget.widgetBoundsRect.LocalPosition;
        var widget = GetRectWorldBounds(new Vector2(place.X, place.Y), inputWidget.widgetBoundsRect);
        return new Vector2(
            Scalar.Min(Scalar.Max(position.X, area.X - widget.X), area.Right - widget.Right),
            Scalar.Min(Scalar.Max(position.Y, area.Y - widget.Y), area.Top - widget.Top));
    }

    /// <summary>A finger lands. Unless another one drives already, it presses what it can, and is followed from then on.</summary>
    /// <returns>Whether it pressed anything.</returns>
    public bool ProcessPointDown(Vector2 screenPosition, int eventPointerId)
    {
        if (IsAnyWidgetPressed || pointerId != NoPointer)
        {
            return false;
        }

        foreach (var widget in widgets)
        {
            if (!widget.UseWidgetRectAsTouchFilter || widget.IsScreenPositionInsideBoundsRect(screenPosition))
            {
                pressedWidgets.Add(widget);
            }
        }

        foreach (var widget in pressedWidgets)
        {
            widget.OnPress(screenPosition);
        }

        pointerId = IsAnyWidgetPressed ? eventPointerId : NoPointer;
        return IsAnyWidgetPressed;
    }

    /// <inheritdoc cref="ProcessPointDown"/>
    public bool ProcessDrag(Vector2 screenPosition, Vector2 delta, int eventPointerId)
    {
        if (eventPointerId != pointerId)
        {
            return false;
        }

        foreach (var widget in pressedWidgets)
        {
            widget.OnDrag(screenPosition, delta);
        }

        return IsAnyWidgetPressed;
    }

    public bool ProcessPointUp(Vector2 screenPosition, int eventPointerId)
    {
        if (eventPointerId != pointerId)
        {
            return false;
        }

        var wasPressed = IsAnyWidgetPressed;
        foreach (var widget in pressedWidgets)
        {
            widget.OnRelease(screenPosition);
        }

        Forget();
        return wasPressed;
    }

    /// <summary>Takes the finger away from whatever it presses.</summary>
    public void Cancel()
    {
        foreach (var widget in pressedWidgets)
        {
            widget.OnCancel();
        }

        Forget();
    }

    public void OnPotentialDrag(PointerEvent pointer) => pointer.UsesDragThreshold = false;

    public void OnPointerDown(PointerEvent pointer) => UseIf(ProcessPointDown(pointer.Position, pointer.PointerId), pointer);

    public void OnDrag(PointerEvent pointer)
    {
        if (!inputEventsEmulator.IsForwarding)
        {
            UseIf(ProcessDrag(pointer.Position, pointer.Delta, pointer.PointerId), pointer);
        }
    }

    public void OnPointerUp(PointerEvent pointer) => UseIf(ProcessPointUp(pointer.Position, pointer.PointerId), pointer);

    protected override void OnEnable() => inputEventsEmulator.Enabled = !IsAnyWidgetPressed;

    protected override void OnUpdate() => inputEventsEmulator.Update();

    protected override void OnDisable() => Cancel();

    private static void UseIf(bool isUsed, PointerEvent pointer)
    {
        if (isUsed)
        {
            pointer.Use();
        }
    }

    private void Forget()
    {
        pressedWidgets.Clear();
        pointerId = NoPointer;
        inputEventsEmulator.Enabled = false;
    }
}
