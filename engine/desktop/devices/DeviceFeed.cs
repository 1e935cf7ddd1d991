using System.Numerics;
using SDL;
using Zell.Engine.Devices;
using Zell.Engine.Maths;
using static SDL.SDL3;

namespace Zell.Engine.Desktop;

/// <summary>Tells the engine's devices what the system reports of the real ones, event by event: a fast click counts too.</summary>
internal sealed unsafe class DeviceFeed : IDisposable
{
    /// <summary>Nobody clicks twice as fast.</summary>
    private const ulong EchoNanoseconds = 50_000_000;

    private readonly DesktopWindow window;
    private readonly InputDevices devices;
    private ulong pressedAt;

    public DeviceFeed(DesktopWindow window, InputDevices devices)
    {
        (this.window, this.devices) = (window, devices);
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");   // a finger is a finger, not a mouse as well
        SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD);
        using var screens = SDL_GetTouchDevices();
        devices.InUse = screens is { Count: > 0 } && !SDL_HasKeyboard() ? DeviceKind.Touch : DeviceKind.Keyboard;
        devices.Keyboard.FindPrinted = Keys.FindPrinted;
        devices.Clipboard = new SystemClipboard();
        Resize();
    }

    public void Dispose()
    {
        for (var i = devices.Gamepads.Count - 1; i >= 0; i--)
        {
            Disconnect((SDL_JoystickID)devices.Gamepads[i].Number);
        }

        devices.Clipboard = new Clipboard();
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD);
    }

    public void Resize()
    {
        SDL_Rect safe;
        if (window.Width > 0 && SDL_GetWindowSafeArea(window.Handle, &safe))
        {
            var density = window.PixelDensity;
            var area = new Rect(safe.x * density, window.Height - ((safe.y + safe.h) * density), safe.w * density, safe.h * density);
            devices.Display.Resize(window.Width, window.Height, area);
        }
    }

    public void Read(in SDL_Event happened)
    {
        switch (happened.Type)
        {
            case SDL_EventType.SDL_EVENT_KEY_DOWN:
                devices.Keyboard.Press(Keys.Of(happened.key.scancode), happened.key.repeat, Keys.FindLetter(happened.key.key));
                break;
            case SDL_EventType.SDL_EVENT_KEY_UP:
                devices.Keyboard.Release(Keys.Of(happened.key.scancode));
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                devices.Keyboard.Type(happened.text.GetText() ?? "");
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                devices.Keyboard.ReleaseAll();
                devices.Touches.CancelAll();
                break;
            case >= SDL_EventType.SDL_EVENT_MOUSE_MOTION and <= SDL_EventType.SDL_EVENT_MOUSE_WHEEL
                or SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE:
                ReadMouse(happened);
                break;
            case >= SDL_EventType.SDL_EVENT_FINGER_DOWN and <= SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                ReadFinger(happened.tfinger);
                break;
            case >= SDL_EventType.SDL_EVENT_GAMEPAD_AXIS_MOTION and <= SDL_EventType.SDL_EVENT_GAMEPAD_REMOVED:
                ReadGamepad(happened);
                break;
        }
    }

    private void ReadMouse(in SDL_Event happened)
    {
        var mouse = devices.Mouse;
        switch (happened.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION when window.HoldsMouse:
                mouse.MoveBy(new Vector2(happened.motion.xrel, -happened.motion.yrel) * window.PixelDensity);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                mouse.MoveTo(ToPixels(happened.motion.x, happened.motion.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when IsEcho(happened.button):
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN when Button(happened.button) is { } button:
                if (!window.HoldsMouse)
                {
                    mouse.MoveTo(ToPixels(happened.button.x, happened.button.y));
                }

                mouse.Press(button);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when Button(happened.button) is { } button:
                mouse.Release(button);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                mouse.Turn(happened.wheel.y);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_MOUSE_LEAVE:
                mouse.Leave();
                break;
        }
    }

    /// <summary>Some window managers of Linux look at each click first and hand it on a second time.</summary>
    private bool IsEcho(in SDL_MouseButtonEvent press)
    {
        var isEcho = press.clicks > 1 && press.timestamp - pressedAt < EchoNanoseconds;
        pressedAt = isEcho ? pressedAt : press.timestamp;
        return isEcho;
    }

    private void ReadFinger(in SDL_TouchFingerEvent finger)
    {
        var number = (long)finger.fingerID;
        var place = new Vector2(finger.x * window.Width, (1 - finger.y) * window.Height);   // comes as 0 to 1 from the upper left corner
        switch (finger.type)
        {
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                devices.Touches.Begin(number, place);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                devices.Touches.Move(number, place);
                break;
            case SDL_EventType.SDL_EVENT_FINGER_UP:
                devices.Touches.End(number, place);
                break;
            default:
                devices.Touches.Cancel(number);
                break;
        }
    }

    private void ReadGamepad(in SDL_Event happened)
    {
        switch (happened.Type)
        {
            case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED when SDL_OpenGamepad(happened.gdevice.which) != null:
                devices.Connect((long)happened.gdevice.which).Marks = Keys.Of(SDL_GetGamepadTypeForID(happened.gdevice.which));
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_REMOVED:
                Disconnect(happened.gdevice.which);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_AXIS_MOTION when Find(happened.gaxis.which) is { } gamepad:
                var moved = Math.Max(happened.gaxis.value / 32767f, -1);
                var isVertical = happened.gaxis.Axis is SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTY or SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTY;
                gamepad.Set(Keys.Of(happened.gaxis.Axis), isVertical ? -moved : moved);   // the system counts down as positive
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN or SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_UP
                when Find(happened.gbutton.which) is { } gamepad && Keys.Of(happened.gbutton.Button) is { } control:
                gamepad.Set(control, happened.gbutton.down ? 1 : 0);
                break;
        }
    }

    private Gamepad? Find(SDL_JoystickID which)
    {
        for (var i = 0; i < devices.Gamepads.Count; i++)
        {
            if (devices.Gamepads[i].Number == (long)which)
            {
                return devices.Gamepads[i];
            }
        }

        return null;
    }

    private void Disconnect(SDL_JoystickID which)
    {
        if (Find(which) is { } gamepad)
        {
            devices.Disconnect(gamepad);
            SDL_CloseGamepad(SDL_GetGamepadFromID(which));
        }
    }

    private static MouseButton? Button(in SDL_MouseButtonEvent button) => button.Button switch
    {
        SDLButton.SDL_BUTTON_LEFT => MouseButton.Left,
        SDLButton.SDL_BUTTON_MIDDLE => MouseButton.Middle,
        SDLButton.SDL_BUTTON_RIGHT => MouseButton.Right,
        _ => null,
    };

    private Vector2 ToPixels(float x, float y) => new(x * window.PixelDensity, window.Height - (y * window.PixelDensity));

    private sealed class SystemClipboard : Clipboard
    {
        public override string Text
        {
            get => SDL_GetClipboardText() ?? "";
            set => SDL_SetClipboardText(value);
        }
    }
}
