using System.Numerics;
using Zell.Engine;
using Zell.Engine.Devices;

namespace Zell.Clankers.Tests.Devices;

public sealed class DeviceTests : IDisposable
{
    private readonly Runtime runtime = new();

    private InputDevices Devices => runtime.Devices;

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void AKeyHitWithinOneFrameIsHeldForIt()
    {
        Devices.Keyboard.Press(Key.Space);
        Devices.Keyboard.Release(Key.Space);
        Devices.Keyboard.Press(Key.W);
        Devices.Keyboard.Press(Key.W, isRepeat: true);
        Assert.True(Devices.Keyboard.WasPressed(Key.Space) && Devices.Keyboard.WasReleased(Key.Space));
        Assert.True(Devices.Keyboard.IsHeld(Key.Space));
        runtime.RunFrame(0);
        Assert.False(Devices.Keyboard.IsHeld(Key.Space) || Devices.Keyboard.WasPressed(Key.Space) || Devices.Keyboard.WasReleased(Key.Space));
        Assert.True(Devices.Keyboard.IsHeld(Key.W) && !Devices.Keyboard.WasPressed(Key.W));
        Devices.Keyboard.ReleaseAll();
        Assert.True(Devices.Keyboard.WasReleased(Key.W) && !Devices.Keyboard.WasReleased(Key.A));
    }

    [Fact]
    public void AFastSwipeBeginsInOneFrameAndEndsInTheNext()
    {
        Devices.Touches.Begin(987654321, new Vector2(10, 10));
        Devices.Touches.Move(987654321, new Vector2(20, 10));
        Devices.Touches.End(987654321, new Vector2(30, 10));
        Devices.Touches.Begin(5, default);
        Assert.Equal(new Touch(0, TouchPhase.Began, new Vector2(10, 10), default), Devices.Touches[0]);
        runtime.RunFrame(0);
        Assert.Equal(new Touch(0, TouchPhase.Ended, new Vector2(30, 10), new Vector2(20, 0)), Devices.Touches[0]);
        Assert.Equal(new Touch(1, TouchPhase.Stationary, default, default), Devices.Touches[1]);
        runtime.RunFrame(0);
        Assert.Equal(1, Devices.Touches.Count);

        // The number of the finger that left is free again.
        Devices.Touches.Begin(6, default);
        Assert.Equal(0, Devices.Touches[1].FingerId);
    }

    [Fact]
    public void AnActionStartsChangesAndEndsAtExactlyZero()
    {
        var heard = new List<(InputPhase, float)>();
        var map = new InputActionMap();
        var triggers = new InputBinding { Control = GamepadControl.RightTrigger, Against = GamepadControl.LeftTrigger };
        var throttle = map.Add("throttle", triggers);
        throttle.Started += change => heard.Add((change.Phase, change.Value));
        throttle.Performed += change => heard.Add((change.Phase, change.Value));
        throttle.Cancelled += change => heard.Add((change.Phase, change.Value));
        var pad = Devices.Connect(1);
        Set(GamepadControl.RightTrigger, 1);
        Assert.Empty(heard);

        map.Enable();
        runtime.RunFrame(0);
        Set(GamepadControl.RightTrigger, 0.14f);
        Set(GamepadControl.LeftTrigger, 1);
        Set(GamepadControl.RightTrigger, 1);
        Set(GamepadControl.LeftTrigger, 0);
        map.Disable();
        Assert.Equal(
            [(InputPhase.Started, 1), (InputPhase.Performed, 1), (InputPhase.Cancelled, 0), (InputPhase.Started, -0.84f),
                (InputPhase.Performed, -0.84f), (InputPhase.Cancelled, 0), (InputPhase.Started, 1), (InputPhase.Performed, 1),
                (InputPhase.Cancelled, 0)],
            heard.Select(entry => (entry.Item1, MathF.Round(entry.Item2, 2))));

        void Set(GamepadControl control, float value)
        {
            pad.Set(control, value);
            runtime.RunFrame(0);
        }
    }

    [Fact]
    public void AButtonHitWithinOneFrameStillActs()
    {
        var started = 0;
        var jump = new InputAction { Name = "jump", Bindings = [new InputBinding { Control = GamepadControl.LowerButton }] };
        jump.Started += _ => started++;
        jump.Enable();
        var pad = Devices.Connect(1);
        pad.Set(GamepadControl.LowerButton, 1);
        pad.Set(GamepadControl.LowerButton, 0);
        runtime.RunFrame(0);
        Assert.Equal((1, 1), (started, jump.Value));
        runtime.RunFrame(0);
        Assert.Equal((1, 0), (started, jump.Value));
    }
}
