using SDL;
using Zell.Engine.Devices;

namespace Zell.Engine.Desktop;

/// <summary>What the system calls keys and controls.</summary>
internal static class Keys
{
    private static readonly Dictionary<SDL_Scancode, Key> Named = new()
    {
        [SDL_Scancode.SDL_SCANCODE_RETURN] = Key.Return,
        [SDL_Scancode.SDL_SCANCODE_KP_ENTER] = Key.Return,
        [SDL_Scancode.SDL_SCANCODE_ESCAPE] = Key.Escape,
        [SDL_Scancode.SDL_SCANCODE_AC_BACK] = Key.Escape,   // the back key of phones
        [SDL_Scancode.SDL_SCANCODE_BACKSPACE] = Key.Backspace,
        [SDL_Scancode.SDL_SCANCODE_TAB] = Key.Tab,
        [SDL_Scancode.SDL_SCANCODE_SPACE] = Key.Space,
        [SDL_Scancode.SDL_SCANCODE_DELETE] = Key.Delete,
        [SDL_Scancode.SDL_SCANCODE_INSERT] = Key.Insert,
        [SDL_Scancode.SDL_SCANCODE_HOME] = Key.Home,
        [SDL_Scancode.SDL_SCANCODE_END] = Key.End,
        [SDL_Scancode.SDL_SCANCODE_PAGEUP] = Key.PageUp,
        [SDL_Scancode.SDL_SCANCODE_PAGEDOWN] = Key.PageDown,
        [SDL_Scancode.SDL_SCANCODE_LEFT] = Key.Left,
        [SDL_Scancode.SDL_SCANCODE_RIGHT] = Key.Right,
        [SDL_Scancode.SDL_SCANCODE_UP] = Key.Up,
        [SDL_Scancode.SDL_SCANCODE_DOWN] = Key.Down,
        [SDL_Scancode.SDL_SCANCODE_LSHIFT] = Key.LeftShift,
        [SDL_Scancode.SDL_SCANCODE_RSHIFT] = Key.RightShift,
        [SDL_Scancode.SDL_SCANCODE_LCTRL] = Key.LeftControl,
        [SDL_Scancode.SDL_SCANCODE_RCTRL] = Key.RightControl,
        [SDL_Scancode.SDL_SCANCODE_LALT] = Key.LeftAlt,
        [SDL_Scancode.SDL_SCANCODE_RALT] = Key.RightAlt,
        [SDL_Scancode.SDL_SCANCODE_LGUI] = Key.LeftCommand,
        [SDL_Scancode.SDL_SCANCODE_RGUI] = Key.RightCommand,
        [SDL_Scancode.SDL_SCANCODE_MINUS] = Key.Minus,
        [SDL_Scancode.SDL_SCANCODE_EQUALS] = Key.Equals,
        [SDL_Scancode.SDL_SCANCODE_LEFTBRACKET] = Key.LeftBracket,
        [SDL_Scancode.SDL_SCANCODE_RIGHTBRACKET] = Key.RightBracket,
        [SDL_Scancode.SDL_SCANCODE_BACKSLASH] = Key.Backslash,
        [SDL_Scancode.SDL_SCANCODE_SEMICOLON] = Key.Semicolon,
        [SDL_Scancode.SDL_SCANCODE_APOSTROPHE] = Key.Apostrophe,
        [SDL_Scancode.SDL_SCANCODE_GRAVE] = Key.Grave,
        [SDL_Scancode.SDL_SCANCODE_COMMA] = Key.Comma,
        [SDL_Scancode.SDL_SCANCODE_PERIOD] = Key.Period,
        [SDL_Scancode.SDL_SCANCODE_SLASH] = Key.Slash,
        [SDL_Scancode.SDL_SCANCODE_0] = Key.Digit0,
    };

    public static Key Of(SDL_Scancode code) => code switch
    {
        >= SDL_Scancode.SDL_SCANCODE_A and <= SDL_Scancode.SDL_SCANCODE_Z => Key.A + (code - SDL_Scancode.SDL_SCANCODE_A),
        >= SDL_Scancode.SDL_SCANCODE_1 and <= SDL_Scancode.SDL_SCANCODE_9 => Key.Digit1 + (code - SDL_Scancode.SDL_SCANCODE_1),
        >= SDL_Scancode.SDL_SCANCODE_F1 and <= SDL_Scancode.SDL_SCANCODE_F12 => Key.F1 + (code - SDL_Scancode.SDL_SCANCODE_F1),
        _ => Named.GetValueOrDefault(code),
    };

    /// <summary>The key that has this letter on an English keyboard; none for anything else.</summary>
    public static Key FindLetter(SDL_Keycode code) =>
        code is >= SDL_Keycode.SDLK_A and <= SDL_Keycode.SDLK_Z ? Key.A + (int)(code - SDL_Keycode.SDLK_A) : Key.None;

    /// <summary>The letter on the player's own keyboard.</summary>
    public static string? FindPrinted(Key key)
    {
        if (key is < Key.A or > Key.Z)
        {
            return null;
        }

        var code = SDL3.SDL_GetKeyFromScancode(SDL_Scancode.SDL_SCANCODE_A + (key - Key.A), SDL_Keymod.SDL_KMOD_NONE, false);
        return SDL3.SDL_GetKeyName(code) is { Length: 1 } name ? name : null;
    }

    public static GamepadMarks Of(SDL_GamepadType type) => type switch
    {
        SDL_GamepadType.SDL_GAMEPAD_TYPE_PS3 or SDL_GamepadType.SDL_GAMEPAD_TYPE_PS4 or SDL_GamepadType.SDL_GAMEPAD_TYPE_PS5 => GamepadMarks.Shapes,
        >= SDL_GamepadType.SDL_GAMEPAD_TYPE_NINTENDO_SWITCH_PRO and <= SDL_GamepadType.SDL_GAMEPAD_TYPE_NINTENDO_SWITCH_JOYCON_PAIR
            => GamepadMarks.SwappedLetters,
        _ => GamepadMarks.Letters,
    };

    public static GamepadControl Of(SDL_GamepadAxis axis) => axis switch
    {
        SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX => GamepadControl.LeftStickX,
        SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTY => GamepadControl.LeftStickY,
        SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTX => GamepadControl.RightStickX,
        SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTY => GamepadControl.RightStickY,
        SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFT_TRIGGER => GamepadControl.LeftTrigger,
        _ => GamepadControl.RightTrigger,
    };

    public static GamepadControl? Of(SDL_GamepadButton button) => button switch
    {
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_SOUTH => GamepadControl.LowerButton,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_EAST => GamepadControl.RightButton,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_WEST => GamepadControl.LeftButton,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_NORTH => GamepadControl.UpperButton,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_UP => GamepadControl.PadUp,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_DOWN => GamepadControl.PadDown,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_LEFT => GamepadControl.PadLeft,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_RIGHT => GamepadControl.PadRight,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_LEFT_SHOULDER => GamepadControl.LeftShoulder,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_RIGHT_SHOULDER => GamepadControl.RightShoulder,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_LEFT_STICK => GamepadControl.LeftStickPress,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_RIGHT_STICK => GamepadControl.RightStickPress,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_START => GamepadControl.Menu,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_BACK => GamepadControl.View,
        _ => null,
    };
}
