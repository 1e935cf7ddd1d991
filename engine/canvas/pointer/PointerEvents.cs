using Zell.Engine.Scenes;

namespace Zell.Engine.Canvas;

/// <summary>Sends pointer events to the handlers of one object, those of a real pointer as well as made-up ones.</summary>
public static class PointerEvents
{
    public static bool SendPointerDown(this SceneObject target, PointerEvent pointer) =>
        Send<IPointerDownHandler>(target, pointer, static (handler, pointer) => handler.OnPointerDown(pointer));

    public static bool SendPointerUp(this SceneObject target, PointerEvent pointer) =>
        Send<IPointerUpHandler>(target, pointer, static (handler, pointer) => handler.OnPointerUp(pointer));

    public static bool SendPointerClick(this SceneObject target, PointerEvent pointer) =>
        Send<IPointerClickHandler>(target, pointer, static (handler, pointer) => handler.OnPointerClick(pointer));

    public static bool SendPotentialDrag(this SceneObject target, PointerEvent pointer) =>
        Send<IPotentialDragHandler>(target, pointer, static (handler, pointer) => handler.OnPotentialDrag(pointer));

    public static bool SendBeginDrag(this SceneObject target, PointerEvent pointer) =>
        Send<IBeginDragHandler>(target, pointer, static (handler, pointer) => handler.OnBeginDrag(pointer));

    public static bool SendDrag(this SceneObject target, PointerEvent pointer) =>
        Send<IDragHandler>(target, pointer, static (handler, pointer) => handler.OnDrag(pointer));

    public static bool SendEndDrag(this SceneObject target, PointerEvent pointer) =>
        Send<IEndDragHandler>(target, pointer, static (handler, pointer) => handler.OnEndDrag(pointer));

    internal static void SendHover(this SceneObject target, bool isOver) =>
        Send<IPointerHoverHandler, bool>(target, isOver, static (handler, isOver) => handler.OnPointerHover(isOver));

    /// <summary>The nearest object, from here upwards, that handles such events now.</summary>
    internal static SceneObject? FindHandler<T>(SceneObject? from)
        where T : class
    {
        for (var at = from; at is not null; at = at.Parent)
        {
            for (var i = 0; i < at.Behaviours.Count; i++)
            {
                if (at.Behaviours[i] is T && at.Behaviours[i].IsRunning)
                {
                    return at;
                }
            }
        }

        return null;
    }

    private static bool Send<T>(SceneObject target, PointerEvent pointer, Action<T, PointerEvent> call)
        where T : class
    {
        pointer.Renew();
        return Send<T, PointerEvent>(target, pointer, call);
    }

    /// <summary>Tells whether anybody there handles such events.</summary>
    private static bool Send<T, TNews>(SceneObject target, TNews news, Action<T, TNews> call)
        where T : class
    {
        var handled = false;
        for (var i = 0; i < target.Behaviours.Count && target.IsAlive; i++)
        {
            var behaviour = target.Behaviours[i];
            if (behaviour is T handler && behaviour.IsRunning && behaviour.IsAlive)
            {
                handled = true;
                behaviour.Tell(handler, news, call);
            }
        }

        return handled;
    }
}
