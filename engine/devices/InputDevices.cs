using Zell.Engine.Loop;

namespace Zell.Engine.Devices;

/// <summary>
/// What the player sees and touches. The desktop layer tells the devices what happened at the front of the initialisation phase,
/// tests do so between frames; what happened is forgotten when the frame ends.
/// </summary>
/// <remarks>
/// The system must not turn touches into mouse events, nor the other way round: <see cref="Mouse"/> does that. When the window
/// loses the player's attention, its layer calls <see cref="Devices.Keyboard.ReleaseAll"/> and <see cref="Devices.Touches.CancelAll"/>.
/// </remarks>
public sealed class InputDevices
{
    private readonly List<Gamepad> gamepads = [];
    private readonly List<InputAction> actions = [];

    internal InputDevices(FrameLoop loop)
    {
        Mouse = new Mouse(Touches);
        loop.Append(FramePhase.Initialisation, typeof(InputDevices), ReadActions);
    }

    public Display Display { get; } = new();

    public Keyboard Keyboard { get; } = new();

    public Mouse Mouse { get; }

    public Touches Touches { get; } = new();

    public IReadOnlyList<Gamepad> Gamepads => gamepads;

    /// <summary>Told by whoever sees the player take something up.</summary>
    public DeviceKind InUse { get; set; }

    public Clipboard Clipboard { get; set; } = new();

    /// <summary>Whether the player pressed anything in this frame, on whatever he holds. Sticks only lean.</summary>
    public bool WasAnythingPressed
    {
        get
        {
            var isPressed = Keyboard.WasAnyPressed;
            for (var i = 0; i < Touches.Count; i++)
            {
                isPressed |= Touches[i].Phase == TouchPhase.Began;
            }

            foreach (var gamepad in gamepads)
            {
                for (var button = GamepadControl.LeftTrigger; button <= GamepadControl.View; button++)
                {
                    isPressed |= gamepad.WasPushed(button, 0.5f);
                }
            }

            return isPressed;
        }
    }

    /// <summary>What to press, as the device in use calls it; empty for fingers.</summary>
    public string NameOf(Key key, GamepadControl control) => InUse switch
    {
        DeviceKind.Keyboard => Keyboard.FindPrinted(key) ?? ControlNames.Of(key),
        DeviceKind.Gamepad => ControlNames.Of(control, gamepads.Count == 0 ? GamepadMarks.Letters : gamepads[^1].Marks),
        _ => "",
    };

    /// <summary>A gamepad was plugged in.</summary>
    public Gamepad Connect(long number)
    {
        var gamepad = new Gamepad(number);
        gamepads.Add(gamepad);
        return gamepad;
    }

    /// <summary>A gamepad is gone, and with it all that was held on it.</summary>
    public void Disconnect(Gamepad gamepad)
    {
        gamepads.Remove(gamepad);
        InUse = InUse == DeviceKind.Gamepad && gamepads.Count == 0 ? DeviceKind.Keyboard : InUse;
    }

    internal void Watch(InputAction action)
    {
        if (!actions.Contains(action))
        {
            actions.Add(action);
        }
    }

    internal void EndFrame()
    {
        Keyboard.EndFrame();
        Mouse.EndFrame();
        Touches.EndFrame();
        foreach (var gamepad in gamepads)
        {
            gamepad.EndFrame();
        }
    }

    private void ReadActions()
    {
        // Listeners may enable others.
        for (var i = 0; i < actions.Count; i++)
        {
            if (actions[i].IsEnabled)
            {
                actions[i].Read(gamepads);
            }
        }

        actions.RemoveAll(static action => !action.IsEnabled);
    }
}
