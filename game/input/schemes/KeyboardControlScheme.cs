using Zell.Engine;
using Zell.Engine.Devices;

namespace Zell.Clankers.Input;

/// <summary>
/// Driving with W, A, S and D. Return fires the gadget, Space jumps or, pressed shortly, turns about, and the arrows turn on the
/// ground and spin in the air.
/// </summary>
public sealed class KeyboardControlScheme : ControlSchemeBehaviour
{
    private const PlayerInputActions Up = PlayerInputActions.Jump | PlayerInputActions.SpinUp;
    private const PlayerInputActions Down = PlayerInputActions.Turn180 | PlayerInputActions.SpinDown;
    private const PlayerInputActions Right = PlayerInputActions.Turn90Right | PlayerInputActions.SpinRight;
    private const PlayerInputActions Left = PlayerInputActions.Turn90Left | PlayerInputActions.SpinLeft;

    /// <summary>From so many seconds on Space jumps.</summary>
    public float jumpHoldTime = 0.2f;

    private PlayerInputActions actions;
    private double spaceHoldTime;

    public override float SteeringValue => Axis(Key.A, Key.D);

    public override float ThrottleValue => Axis(Key.S, Key.W);

    public override bool Brake => ThrottleValue == 0;

    public override bool Gadget => IsHeld(Key.Return);

    public override PlayerInputActions Actions
    {
        get
        {
            var taken = actions;
            actions = PlayerInputActions.None;
            return taken;
        }
    }

    public override bool IsDeviceUsed => !Keys.WantsText
        && (Keys.WasPressed(Key.W) || Keys.WasPressed(Key.A) || Keys.WasPressed(Key.S) || Keys.WasPressed(Key.D)
            || Keys.WasPressed(Key.Return) || Keys.WasPressed(Key.Space)
            || Keys.WasPressed(Key.Up) || Keys.WasPressed(Key.Down) || Keys.WasPressed(Key.Right) || Keys.WasPressed(Key.Left));

    private static Keyboard Keys => Runtime.Current.Devices.Keyboard;

    public override void Init()
    {
    }

    public override void StartControlScheme()
    {
        base.StartControlScheme();
        actions = PlayerInputActions.None;
    }

    public override void UpdateControlScheme(float deltaTime)
    {
        if (Keys.WantsText)
        {
            return;
        }

        var now = Runtime.Current.Time.Now;
        if (Keys.WasPressed(Key.Space))
        {
            spaceHoldTime = now;
        }

        if (Keys.WasReleased(Key.Space))
        {
            actions = now - spaceHoldTime >= jumpHoldTime ? PlayerInputActions.Jump : PlayerInputActions.Turn180;
        }

        if (Keys.IsHeld(Key.LeftControl) || Keys.IsHeld(Key.RightControl))
        {
            // Then the arrows choose cameras.
            return;
        }

        actions |= (Keys.WasPressed(Key.Up) ? Up : 0)
            | (Keys.WasPressed(Key.Down) ? Down : 0)
            | (Keys.WasPressed(Key.Right) ? Right : 0)
            | (Keys.WasPressed(Key.Left) ? Left : 0);
    }

    private static float Axis(Key negative, Key positive) => (IsHeld(positive) ? 1 : 0) - (IsHeld(negative) ? 1 : 0);

    /// <summary>Whoever writes doesn't drive.</summary>
    private static bool IsHeld(Key key) => Keys.IsHeld(key) && !Keys.WantsText;
}
