using System.Numerics;
using Zell.Engine.Devices;

namespace Zell.Engine.Canvas;

/// <summary>Lets arrow keys and gamepads walk from control to control, on the foremost canvas that wants it.</summary>
internal sealed class KeyNavigation(CanvasManager manager, InputDevices devices)
{
    private const float StickThreshold = 0.6f;

    /// <summary>So long a screen comes in.</summary>
    private const float SecondsToRest = 0.4f;

    private readonly List<Control> controls = [];
    private readonly List<Control> found = [];
    private List<CanvasRoot> all = [];
    private Control? offered;
    private float secondsToRest;
    private Vector2 lastStick;
    private bool wasSubmitHeld;
    private bool wasBackHeld;
    private bool wasRightHeld;

    /// <summary>Whether the player moves with keys rather than pointing.</summary>
    public bool IsInUse { get; private set; }

    /// <summary>Whether the player should see which control that is. On a new screen it may still be another one in a moment.</summary>
    public bool ShowsFocus => IsInUse && (secondsToRest <= 0 || offered != manager.Focus);

    /// <summary>
    /// Whether the player asks for the way back in this frame: with Escape or a gamepad's View, which also lead out, or in menus with
    /// its right button.
    /// </summary>
    public bool WantsBack { get; private set; }

    /// <summary>Whether he only wants to the screen before, not out of the program.</summary>
    public bool WantsOnlyBack { get; private set; }

    /// <summary>The top row is there before the rest of a screen. Who didn't choose it gets something better as soon as there is any.</summary>
    private bool IsWaitingForScreen => offered is Button { LeadsBack: true } or Button { IsAside: true } && offered == manager.Focus;

    public void Read(List<CanvasRoot> canvases)
    {
        var direction = ReadDirection();
        var submits = ReadSubmit();
        all = canvases;
        var canvas = Foremost(canvases);

        // In a text field Escape ends the writing, and in a match a gamepad's right button fires.
        var escapes = devices.Keyboard.WasPressed(Key.Escape) && manager.Focus is not TextField;
        var leaves = IsNewlyHeld(GamepadControl.View, ref wasBackHeld) || escapes;
        WantsOnlyBack = IsNewlyHeld(GamepadControl.RightButton, ref wasRightHeld) && canvas is not null && !leaves;
        WantsBack = leaves || WantsOnlyBack;
        if (devices.Touches.Count > 0)
        {
            IsInUse = false;
        }

        if (canvas is null)
        {
            return;
        }

        // A new screen, or a popup, takes the keys from what it covers.
        var wasInUse = IsInUse;
        IsInUse |= direction != default || submits;
        NoteDevice();
        var isElsewhere = manager.Focus is null || !IsOnScreen(manager.Focus, canvas);
        offered = direction == default ? offered : null;
        secondsToRest = direction != default || submits ? 0 : isElsewhere ? SecondsToRest : secondsToRest - Runtime.Current.Time.RealDeltaTime;
        if (IsInUse && (isElsewhere || IsWaitingForScreen))
        {
            offered = FindFirst(canvas);
            manager.FocusOn(offered);
        }

        // A gamepad can't write: it takes the text as it stands.
        if (submits && manager.Focus is TextField)
        {
            PressMain(canvases);
            return;
        }

        // Who sees a screen knows what its main key does; any other must be seen to be chosen first.
        var isSeen = wasInUse || (isElsewhere && submits && manager.Focus is Button { Plastic: Plastic.Main });
        if (!isSeen || manager.Focus is not { } focus)
        {
            return;
        }

        if (submits)
        {
            focus.Submit();
        }
        else if (direction != default && !focus.TakeArrow(direction))
        {
            manager.FocusOn(FindNext(canvas, focus, direction) ?? focus);
        }
    }

    /// <summary>Presses the key that leads on, as Return does at the end of a text.</summary>
    public void PressMain(List<CanvasRoot> canvases)
    {
        if (Foremost(canvases) is { } canvas && FindFirst(canvas) is Button { Plastic: Plastic.Main } main)
        {
            manager.FocusOn(main);
            main.Submit();
        }
    }

    private static CanvasRoot? Foremost(List<CanvasRoot> canvases)
    {
        for (var i = canvases.Count - 1; i >= 0; i--)
        {
            if (canvases[i].TakesKeys)
            {
                return canvases[i];
            }
        }

        return null;
    }

    /// <summary>By what happens, not by what rests: a click is a finger too, but no touch screen, and a pad may lean against something.</summary>
    private void NoteDevice()
    {
        if (devices.Keyboard.WasAnyPressed || devices.Mouse.WasPressed(MouseButton.Left))
        {
            devices.InUse = DeviceKind.Keyboard;
        }
        else if (devices.Touches.WasTouched)
        {
            devices.InUse = DeviceKind.Touch;
        }
        else if (IsPadPushed())
        {
            devices.InUse = DeviceKind.Gamepad;
        }
    }

    private bool IsPadPushed()
    {
        var isPushed = false;
        for (var i = 0; i < devices.Gamepads.Count; i++)
        {
            isPushed |= devices.Gamepads[i].WasAnyPushed(StickThreshold);
        }

        return isPushed;
    }

    private Vector2 ReadDirection()
    {
        var keyboard = devices.Keyboard;
        var keys = new Vector2(
            (keyboard.WasPressed(Key.Right) ? 1 : 0) - (keyboard.WasPressed(Key.Left) ? 1 : 0),
            (keyboard.WasPressed(Key.Up) ? 1 : 0) - (keyboard.WasPressed(Key.Down) ? 1 : 0));
        var stick = default(Vector2);
        for (var i = 0; i < devices.Gamepads.Count; i++)
        {
            var pad = devices.Gamepads[i];
            stick.X += Whole(pad[GamepadControl.LeftStickX]) + pad[GamepadControl.PadRight] - pad[GamepadControl.PadLeft];
            stick.Y += Whole(pad[GamepadControl.LeftStickY]) + pad[GamepadControl.PadUp] - pad[GamepadControl.PadDown];
        }

        var moved = stick == lastStick ? default : stick;
        lastStick = stick;
        return keys + moved;
    }

    /// <summary>Return writes an end to a text field, so there it submits nothing.</summary>
    private bool ReadSubmit()
    {
        var submits = IsNewlyHeld(GamepadControl.LowerButton, ref wasSubmitHeld);
        var isKeyHit = devices.Keyboard.WasPressed(Key.Return) || devices.Keyboard.WasPressed(Key.Space);
        return submits || (isKeyHit && manager.Focus is not TextField);
    }

    private bool IsNewlyHeld(GamepadControl button, ref bool wasHeld)
    {
        var isHeld = false;
        for (var i = 0; i < devices.Gamepads.Count; i++)
        {
            isHeld |= devices.Gamepads[i][button] > 0;
        }

        var isNew = isHeld && !wasHeld;
        wasHeld = isHeld;
        return isNew;
    }

    private Control? FindFirst(CanvasRoot canvas)
    {
        Collect(canvas);
        Control? first = null;
        foreach (var control in controls)
        {
            if (first is null || Reading(control) < Reading(first))
            {
                first = control;
            }
        }

        return first;

        // The key that leads on, or one to spend at, else line by line from the upper left. The way back comes last.
        static float Reading(Control control) => control switch
        {
            Button { Plastic: Plastic.Main } => float.MinValue,
            Button { Plastic: Plastic.Coin } => float.MinValue / 2,
            _ => control.Transform.Position.X - (control.Transform.Position.Y * 4) + (control is Button { LeadsBack: true } or Button { IsAside: true } ? 1e6f : 0),
        };
    }

    /// <summary>The nearest in that direction; what lies aside counts as farther.</summary>
    private Control? FindNext(CanvasRoot canvas, Control from, Vector2 direction)
    {
        Collect(canvas);
        direction = Vector2.Normalize(direction);
        var start = Centre(from);
        Control? best = null;
        var least = float.MaxValue;
        foreach (var control in controls)
        {
            var way = Centre(control) - start;
            var ahead = Vector2.Dot(way, direction);
            var cost = ahead + (3 * (way - (direction * ahead)).Length());
            if (ahead > 1 && cost < least)
            {
                (best, least) = (control, cost);
            }
        }

        return best;
    }

    /// <summary>Canvases of one order are one screen.</summary>
    private static bool AreOneScreen(CanvasRoot one, CanvasRoot other) => one.Order == other.Order && one.TakesKeys && other.TakesKeys;

    private bool IsOnScreen(Control control, CanvasRoot canvas)
    {
        foreach (var other in all)
        {
            if (AreOneScreen(canvas, other) && CanvasWalk.IsWithin(control.Owner, other.Owner))
            {
                return true;
            }
        }

        return false;
    }

    private void Collect(CanvasRoot canvas)
    {
        controls.Clear();
        foreach (var other in all)
        {
            if (AreOneScreen(canvas, other))
            {
                other.Owner.GetAllInChildren(found);
                controls.AddRange(found);
                found.Clear();
            }
        }

        controls.RemoveAll(static control => !control.TakesFocus || !control.IsUsable);
    }

    private static Vector2 Centre(Control control)
    {
        var centre = Vector3.Transform(new Vector3(control.Rect.Rect.Centre, 0), control.Rect.LocalToWorld);
        return new Vector2(centre.X, centre.Y);
    }

    private static float Whole(float value) => MathF.Abs(value) < StickThreshold ? 0 : MathF.Sign(value);
}
