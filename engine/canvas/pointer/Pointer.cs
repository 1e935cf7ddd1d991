using System.Numerics;
using Zell.Engine.Scenes;

namespace Zell.Engine.Canvas;

/// <summary>Follows one finger and turns what it does into events.</summary>
internal sealed class Pointer(CanvasManager canvases, int id)
{
    /// <summary>In units: a third of the smallest touch area.</summary>
    private const float DragThreshold = 10;

    private readonly PointerEvent news = new() { PointerId = id };
    private SceneObject? clicked;
    private SceneObject? dragged;

    public int Id => id;

    public void Press(Vector2 position)
    {
        news.Position = news.PressPosition = position;
        news.Delta = default;
        news.IsDragging = false;
        news.UsesDragThreshold = true;
        var hit = canvases.Hit(position);
        canvases.FocusOn(PointerEvents.FindHandler<Control>(hit)?.Get<Control>());
        clicked = PointerEvents.FindHandler<IPointerClickHandler>(hit);
        dragged = PointerEvents.FindHandler<IDragHandler>(hit);
        news.Pressed = PointerEvents.FindHandler<IPointerDownHandler>(hit);
        dragged?.SendPotentialDrag(news);
        news.Pressed?.SendPointerDown(news);
        news.Pressed ??= clicked;
    }

    public void MoveTo(Vector2 position)
    {
        if (position == news.Position)
        {
            return;
        }

        news.Delta = position - news.Position;
        news.Position = position;
        if (dragged.OrNull() is not { } target)
        {
            return;
        }

        if (!news.IsDragging)
        {
            if (news.UsesDragThreshold && Vector2.Distance(position, news.PressPosition) < DragThreshold * canvases.ScaleFactor)
            {
                return;
            }

            news.IsDragging = true;
            LetGoOfOthers(target);
            target.SendBeginDrag(news);
        }

        target.SendDrag(news);
    }

    public void Release(Vector2 position, bool isCancelled = false)
    {
        MoveTo(position);
        news.Pressed.OrNull()?.SendPointerUp(news);
        var over = isCancelled ? null : PointerEvents.FindHandler<IPointerClickHandler>(canvases.FindAt(position));
        if (over is not null && over == clicked)
        {
            over.SendPointerClick(news);
        }

        if (news.IsDragging)
        {
            dragged.OrNull()?.SendEndDrag(news);
        }

        news.IsDragging = false;
        clicked = dragged = news.Pressed = null;
    }

    /// <summary>Who drags a list does not press the key under the finger.</summary>
    private void LetGoOfOthers(SceneObject target)
    {
        if (news.Pressed != target)
        {
            news.Pressed.OrNull()?.SendPointerUp(news);
            news.Pressed = clicked = null;
        }
    }
}
