using System.Numerics;
using Zell.Engine.Scenes;

namespace Zell.Engine.Canvas;

/// <summary>
/// A window onto something larger: its first child. Fingers and the wheel move that, and it follows whoever walks through its
/// controls with keys.
/// </summary>
[UpdateOrder(101)]
public sealed class ScrollArea : TouchArea, IBeginDragHandler, IDragHandler, IEndDragHandler
{
    private const float WheelStep = 120;

    /// <summary>What must be seen around a control that keys go to.</summary>
    private const float FocusMargin = 32;

    /// <summary>The share of the remaining way that is gone in a second, as the exponent of e.</summary>
    private const float Speed = 8;

    private Vector2 goal;
    private Vector2 lastOffset;
    private Vector2 velocity;
    private Control? followed;
    private bool isDragged;

    /// <summary>How far the content is moved to the left and upwards, in units.</summary>
    public Vector2 Offset { get; private set; }

    private RectTransform? Content => Transform.ChildCount == 0 ? null : Transform.GetChild(0) as RectTransform;

    private Vector2 Furthest => Vector2.Max(Vector2.Zero, (Content?.Size ?? default) - Rect.Size);

    public void OnBeginDrag(PointerEvent pointer) => isDragged = true;

    public void OnDrag(PointerEvent pointer)
    {
        var moved = pointer.Delta / Runtime.Current.Canvases.ScaleFactor;
        Offset = goal = Limit(Offset + new Vector2(-moved.X, moved.Y));
        pointer.Use();
    }

    /// <summary>The content rolls out as fast as the finger moved it.</summary>
    public void OnEndDrag(PointerEvent pointer)
    {
        isDragged = false;
        goal = Limit(Offset + (velocity / Speed));
    }

    protected override void OnAwake()
    {
        if (Owner.Get<ClipArea>() is null)
        {
            Owner.Add<ClipArea>();
        }
    }

    protected override void OnDisable() => (isDragged, followed) = (false, null);

    protected override void OnLateUpdate()
    {
        if (Content is not { } content)
        {
            return;
        }

        var delta = Runtime.Current.Time.DeltaTime;
        TurnWheel();
        FollowFocus(content);
        goal = Limit(goal);
        if (!isDragged)
        {
            Offset = Vector2.DistanceSquared(Offset, goal) < 0.05f ? goal : Vector2.Lerp(Offset, goal, 1 - MathF.Exp(-Speed * delta));
        }
        else if (delta > 0)
        {
            velocity = Vector2.Lerp(velocity, (Offset - lastOffset) / delta, 0.5f);
        }

        lastOffset = Offset;
        content.AnchorMin = content.AnchorMin with { Y = 1 };
        (content.AnchorMax, content.Pivot) = (content.AnchorMax with { Y = 1 }, new Vector2(0, 1));
        content.AnchoredPosition = new Vector2(-Offset.X, Offset.Y);
    }

    private Vector2 Limit(Vector2 offset) => Vector2.Clamp(offset, Vector2.Zero, Furthest);

    private void TurnWheel()
    {
        var mouse = Runtime.Current.Devices.Mouse;
        if (mouse.Wheel != 0
            && mouse.IsPresent
            && PointerEvents.FindHandler<ScrollArea>(Runtime.Current.Canvases.FindAt(mouse.Position)) == Owner)
        {
            var isUpright = Furthest.Y > 0;
            goal -= new Vector2(isUpright ? 0 : mouse.Wheel, isUpright ? mouse.Wheel : 0) * WheelStep;
        }
    }

    private void FollowFocus(RectTransform content)
    {
        var canvases = Runtime.Current.Canvases;
        var focus = canvases.IsUsedWithKeys ? canvases.Focus : null;
        if (focus == followed)
        {
            return;
        }

        followed = focus;
        if (focus is null || !CanvasWalk.IsWithin(focus.Owner, content.Owner))
        {
            return;
        }

        Span<Vector3> corners = stackalloc Vector3[4];
        focus.Rect.GetWorldCorners(corners);
        var first = content.FromScreen(new Vector2(corners[1].X, corners[1].Y));
        var last = content.FromScreen(new Vector2(corners[3].X, corners[3].Y));
        var from = new Vector2(first.X, -first.Y) - new Vector2(FocusMargin);
        var to = new Vector2(last.X, -last.Y) + new Vector2(FocusMargin);
        goal = Vector2.Min(Vector2.Max(goal, to - Rect.Size), from);
    }
}
