using System.Numerics;
using Zell.Engine.Devices;
using Zell.Engine.Loop;
using Zell.Engine.Scenes;

namespace Zell.Engine.Canvas;

/// <summary>Holds the canvases on the screen: brings fingers, mouse and keys to them and draws them, the hindmost first.</summary>
public sealed class CanvasManager
{
    /// <summary>So many seconds after it was moved the mouse pointer goes.</summary>
    private const double PointerPatience = 2;

    private readonly List<CanvasRoot> canvases = [];
    private readonly List<Pointer> fingers = [];
    private readonly KeyNavigation keys;
    private readonly InputDevices devices;
    private readonly SceneManager scenes;
    private SceneObject? hovered;
    private double mouseMovedAt;

    internal CanvasManager(FrameLoop loop, InputDevices devices, SceneManager scenes)
    {
        (this.devices, this.scenes) = (devices, scenes);
        keys = new KeyNavigation(this, devices);
        Debug = new ImmediateGui(devices);
        loop.Append(FramePhase.Initialisation, typeof(CanvasManager), ReadDevices);

        // After the behaviours: who came in this frame has started by then, and hears the press.
        loop.Append(FramePhase.Update, typeof(CanvasManager), () => FindsNoWayBack = keys.WantsBack && !GoBack());
    }

    /// <summary>Developers' menus, in front of all canvases.</summary>
    public ImmediateGui Debug { get; }

    /// <summary>The control that keys go to.</summary>
    public Control? Focus { get; private set; }

    /// <summary>Whether the player moves through the interface with keys or a gamepad, so that he has to see where he is.</summary>
    public bool IsUsedWithKeys => keys.IsInUse;

    internal bool ShowsFocus => keys.ShowsFocus;

    /// <summary>Whether the player asks for the way back in this frame, and nothing on the screen leads there.</summary>
    public bool FindsNoWayBack { get; private set; }

    /// <summary>Pixels to a unit, on any canvas.</summary>
    public float ScaleFactor => canvases.Count == 0 ? 1 : canvases[0].ScaleFactor;

    /// <summary>
    /// The foremost object at a point of the screen, in pixels, y up, that takes pointers; null if the game lies open there.
    /// </summary>
    public SceneObject? FindAt(Vector2 pixel)
    {
        for (var i = canvases.Count - 1; i >= 0; i--)
        {
            if (CanvasWalk.FindAt(canvases[i].Owner, pixel) is { } found)
            {
                return found;
            }
        }

        return null;
    }

    public void FocusOn(Control? control)
    {
        var old = Focus;
        control = control is { IsUsable: true } ? control : null;
        if (old == control)
        {
            return;
        }

        Focus = control;
        old?.ChangeFocus(false);
        control?.ChangeFocus(true);
        devices.Keyboard.WantsText = control is TextField;
    }

    /// <summary>Presses the key that leads on, as Return does at the end of a text.</summary>
    public void PressMain() => keys.PressMain(canvases);

    /// <summary>What a press hits; whoever is there has started before he hears of it.</summary>
    internal SceneObject? Hit(Vector2 pixel)
    {
        scenes.StartNewcomers();
        return Debug.Covers(pixel) ? null : FindAt(pixel);
    }

    /// <summary>Draws all canvases. The painter's units are pixels of the display.</summary>
    public void Paint(ICanvasPainter painter)
    {
        Fit();
        foreach (var canvas in canvases)
        {
            CanvasWalk.Paint(canvas.Owner, painter, devices.Display.Height, 1);
        }

        Debug.Paint(painter);
    }

    internal void Add(CanvasRoot canvas)
    {
        canvases.Add(canvas);
        canvas.Fit(devices.Display);
    }

    internal void Remove(CanvasRoot canvas) => canvases.Remove(canvas);

    private void Fit()
    {
        // Few and nearly sorted; equal ones keep their order.
        for (var i = 1; i < canvases.Count; i++)
        {
            for (var at = i; at > 0 && canvases[at - 1].Order > canvases[at].Order; at--)
            {
                (canvases[at - 1], canvases[at]) = (canvases[at], canvases[at - 1]);
            }
        }

        foreach (var canvas in canvases)
        {
            canvas.Fit(devices.Display);
        }
    }

    private void ReadDevices()
    {
        Fit();
        ReadTouches();
        ReadMouse();
        keys.Read(canvases);
    }

    /// <summary>Presses the foremost button that leads back; false if there is none. What lies behind a popup can't be left.</summary>
    private bool GoBack()
    {
        var foremost = int.MinValue;
        for (var i = canvases.Count - 1; i >= 0 && canvases[i].Order >= foremost; i--)
        {
            var buttons = canvases[i].Owner.GetAllInChildren<Button>();
            if (buttons.Find(button => button is { LeadsBack: true, IsUsable: true } && !(button.LeadsOut && keys.WantsOnlyBack)) is { } back)
            {
                back.Submit();
                return true;
            }

            // Canvases of one order are one screen.
            foremost = canvases[i].TakesKeys ? canvases[i].Order : foremost;
        }

        return false;
    }

    private void ReadTouches()
    {
        for (var i = 0; i < devices.Touches.Count; i++)
        {
            var touch = devices.Touches[i];
            var finger = fingers.Find(known => known.Id == touch.FingerId);
            if (finger is null)
            {
                fingers.Add(finger = new Pointer(this, touch.FingerId));
            }

            switch (touch.Phase)
            {
                case TouchPhase.Began:
                    finger.Press(touch.Position);
                    break;
                case TouchPhase.Moved:
                    finger.MoveTo(touch.Position);
                    break;
                case TouchPhase.Ended:
                case TouchPhase.Cancelled:
                    finger.Release(touch.Position, touch.Phase == TouchPhase.Cancelled);
                    break;
            }
        }
    }

    /// <summary>Presses come as touches; here it only matters what the mouse points at.</summary>
    private void ReadMouse()
    {
        // Whoever drives, or moves with keys, has no use for a pointer that lies still.
        var now = Runtime.Current.Time.RealTimeSinceStart;
        var mouse = devices.Mouse;
        var isMoved = mouse.Delta != default || mouse.Wheel != 0 || mouse.IsHeld(MouseButton.Left) || mouse.WasPressed(MouseButton.Left);
        mouseMovedAt = isMoved ? now : mouseMovedAt;
        mouse.IsHidden = now - mouseMovedAt > PointerPatience && (IsUsedWithKeys || !canvases.Exists(static canvas => canvas.TakesKeys));
        var over = mouse is { IsPresent: true, IsHidden: false } ? PointerEvents.FindHandler<IPointerHoverHandler>(FindAt(devices.Mouse.Position)) : null;
        if (over != hovered)
        {
            hovered.OrNull()?.SendHover(isOver: false);
            hovered = over;
            over?.SendHover(isOver: true);
        }
    }
}
