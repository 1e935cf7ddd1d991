/*
 * Walks the tree of scene objects below a canvas by recursion, once to draw it and once to find
 * the object at a pixel. Both walks leave out an object that isn't shown together with its whole
 * branch. They run in opposite orders, so what is drawn last is found first. While drawing, the
 * painter stays in screen pixels between graphics, and each graphic brings its full transform from
 * ToScreen.
 */
using System.Numerics;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Engine.Canvas;

/// <summary>Goes through the objects of a canvas: from back to front to draw them, the other way to find what a pointer is on.</summary>
internal static class CanvasWalk
{
    public static void Paint(SceneObject at, ICanvasPainter painter, float screenHeight, float alpha)
    {
        var group = Find<CanvasGroup>(at);
        // Alpha multiplies down the tree: a group of 0.5 within one of 0.5 draws at 0.25. At 0 the
        // whole branch is skipped.
        alpha *= group?.Alpha ?? 1;
        if (!IsShown(at) || alpha <= 0)
        {
            return;
        }

        // Comes before the clip is set, so an area cuts what hangs below it but not its own
        // graphics.
        PaintGraphics(at, painter, screenHeight, alpha);
        var clip = Find<ClipArea>(at);
        if (clip is not null)
        {
            Clip(clip, painter, screenHeight);
        }

        for (var i = 0; i < at.Transform.ChildCount; i++)
        {
            Paint(at.Transform.GetChild(i).Owner, painter, screenHeight, alpha);
        }

        if (clip is not null)
        {
            // Closes the Save that Clip leaves open; without it the siblings that follow would be
            // cut too.
            painter.Restore();
        }
    }

    public static SceneObject? FindAt(SceneObject at, Vector2 pixel)
    {
        if (!IsShown(at) || Find<CanvasGroup>(at) is { BlocksPointers: false })
        {
            return null;
        }

        // Outside the area the children can't be hit, as they aren't drawn there either; the
        // object's own graphic still can.
        if (Find<ClipArea>(at) is null || (at.Transform is RectTransform rect && rect.Rect.Contains(rect.FromScreen(pixel))))
        {
            for (var i = at.Transform.ChildCount - 1; i >= 0; i--)
            {
                if (FindAt(at.Transform.GetChild(i).Owner, pixel) is { } found)
                {
                    return found;
                }
            }
        }

        // Asked after the children, which are drawn over it. Only the first running graphic counts
        // here, though PaintGraphics draws each one.
        return Find<Graphic>(at) is { IsPointerTarget: true } graphic && graphic.IsAt(pixel) ? at : null;
    }

    /// <summary>The behaviour of that kind that takes part in frames.</summary>
    public static T? Find<T>(SceneObject at)
        where T : Behaviour
    {
        for (var i = 0; i < at.Behaviours.Count; i++)
        {
            if (at.Behaviours[i] is T { IsRunning: true } found)
            {
                return found;
            }
        }

        return null;
    }

    /// <summary>Whether an object is the other one, or hangs somewhere below it.</summary>
    public static bool IsWithin(SceneObject? at, SceneObject top)
    {
        while (at is not null && at != top)
        {
            at = at.Parent;
        }

        return at is not null;
    }

    /// <summary>Whether the object is a canvas that is switched off.</summary>
    public static bool IsHidden(SceneObject at)
    {
        // Find passes over what isn't running, so a canvas that is off needs its own search.
        for (var i = 0; i < at.Behaviours.Count; i++)
        {
            if (at.Behaviours[i] is CanvasRoot { IsRunning: false })
            {
                return true;
            }
        }

        return false;
    }

    private static bool IsShown(SceneObject at) => !IsHidden(at) && at.IsAlive && at.IsActiveInScene;

    private static void PaintGraphics(SceneObject at, ICanvasPainter painter, float screenHeight, float alpha)
    {
        for (var i = 0; i < at.Behaviours.Count; i++)
        {
            if (at.Behaviours[i] is not Graphic { IsRunning: true } graphic)
            {
                continue;
            }

            painter.Save();
            painter.Transform(ToScreen(graphic.Rect, screenHeight));
            painter.Fade(alpha);
            try
            {
                graphic.PaintNow(painter);
            }
            catch (Exception exception)
            {
                // Once disabled it is no longer tried, which keeps the same error from coming with
                // each picture. As the exception ends here, the Restore below still runs.
                graphic.Enabled = false;
                EngineLog.Error($"{graphic.GetType().Name} on '{at.Path}' can't be drawn, and is switched off.", exception);
            }

            painter.Restore();
        }
    }

    private static void Clip(ClipArea clip, ICanvasPainter painter, float screenHeight)
    {
        var rect = (RectTransform)clip.Transform;
        var toScreen = ToScreen(rect, screenHeight);
        painter.Save();
        painter.Transform(toScreen);
        painter.Clip(new Box(0, 0, rect.Size.X, rect.Size.Y), clip.Radius);
        // The clip stays, but the units go back to screen pixels, because a child's ToScreen
        // already holds its whole way there.
        Matrix3x2.Invert(toScreen, out var back);
        painter.Transform(back);
    }

    /// <summary>From units of the rectangle, y down from its upper left corner, to pixels, y down from that of the screen.</summary>
    private static Matrix3x2 ToScreen(RectTransform transform, float screenHeight)
    {
        var rect = transform.Rect;
        ref readonly var world = ref transform.LocalToWorld;
        // Applied from left to right. With rect.X -50, Top 20, a world shift of (400, 300) and a
        // screen 1080 high, the corner (0, 0) becomes (-50, 20), then (350, 320), then (350, 760).
        return new Matrix3x2(1, 0, 0, -1, rect.X, rect.Top)
            * new Matrix3x2(world.M11, world.M12, world.M21, world.M22, world.M41, world.M42)
            * new Matrix3x2(1, 0, 0, -1, 0, screenHeight);
    }
}
