using Zell.Clankers.Input;
using Zell.Engine;
using Zell.Engine.Devices;
using Zell.Engine.Scenes;
using static Zell.Clankers.Input.CKMainControlSchemeManager;

namespace Zell.Clankers.Tests.Input;

public sealed class ControlSchemeTests : IDisposable
{
    private readonly Runtime runtime = new();

    private Keyboard Keys => runtime.Devices.Keyboard;

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void KeysSteerDriveAndFireAndNoThrottleBrakes()
    {
        var scheme = Start<KeyboardControlScheme>();
        Assert.Equal((0, 0, true, false), Read(scheme));
        Keys.Press(Key.W);
        Keys.Press(Key.A);
        Keys.Press(Key.Return);
        Assert.Equal((-1, 1, false, true), Read(scheme));
        Keys.Press(Key.D);
        Keys.Press(Key.S);
        Assert.Equal((0, 0, true, true), Read(scheme));
    }

    [Fact]
    public void WhoeverWritesDoesNotDrive()
    {
        var scheme = Start<KeyboardControlScheme>();
        Keys.WantsText = true;
        foreach (var key in new[] { Key.W, Key.D, Key.Return, Key.Up })
        {
            Keys.Press(key);
        }

        Update(scheme, 0);
        Assert.Equal((0, 0, true, false), Read(scheme));
        Assert.Equal(PlayerInputActions.None, scheme.Actions);
    }

    [Theory]
    [InlineData(0.15f, PlayerInputActions.Turn180)]
    [InlineData(0.25f, PlayerInputActions.Jump)]
    public void SpaceTurnsAboutOrJumpsByHowLongItIsHeld(float seconds, PlayerInputActions expected)
    {
        var scheme = Start<KeyboardControlScheme>();
        Keys.Press(Key.Space);
        Update(scheme, 0);
        Keys.Release(Key.Space);
        Keys.Press(Key.Right);
        Update(scheme, seconds);
        Assert.Equal(expected | PlayerInputActions.Turn90Right | PlayerInputActions.SpinRight, scheme.Actions);
        Assert.Equal(PlayerInputActions.None, scheme.Actions);
    }

    [Fact]
    public void AKeyThatIsHitWithinOneSlowFrameCounts()
    {
        var scheme = Start<KeyboardControlScheme>();
        foreach (var key in new[] { Key.Return, Key.Space })
        {
            Keys.Press(key);
            Keys.Release(key);
        }

        Assert.True(scheme.Gadget);
        scheme.UpdateControlScheme(0.1f);
        Assert.Equal(PlayerInputActions.Turn180, scheme.Actions);
    }

    [Fact]
    public void AGamepadsActionsStayForAFrame()
    {
        var pad = runtime.Devices.Connect(1);
        var scheme = Start<GamepadControlScheme>(scheme =>
        {
            scheme.actions.Find("spinX")!.Bindings.Add(new InputBinding { Control = GamepadControl.RightStickX, DeadZone = 0 });
            scheme.actions.Find("throttle")!.Bindings.Add(new InputBinding
            {
                Control = GamepadControl.RightTrigger, Against = GamepadControl.LeftTrigger, DeadZone = 0,
            });
            scheme.actions.Find("jump")!.Bindings.Add(new InputBinding { Control = GamepadControl.LowerButton });
        });
        pad.Set(GamepadControl.RightStickX, 0.5f);
        pad.Set(GamepadControl.LeftTrigger, 0.25f);
        runtime.RunFrame(0.1f);
        Assert.Equal((-0.25f, false, PlayerInputActions.None), (scheme.ThrottleValue, scheme.Brake, scheme.Actions));

        pad.Set(GamepadControl.RightStickX, -0.9f);
        pad.Set(GamepadControl.LeftTrigger, 0);
        runtime.RunFrame(0.1f);
        scheme.UpdateControlScheme(0.1f);
        const PlayerInputActions Left = PlayerInputActions.Turn90Left | PlayerInputActions.SpinLeft;
        Assert.Equal((true, Left, Left), (scheme.Brake, scheme.Actions, scheme.Actions));
        scheme.UpdateControlScheme(0.1f);
        Assert.Equal(PlayerInputActions.None, scheme.Actions);

        pad.Set(GamepadControl.LowerButton, 1);
        runtime.RunFrame(0.1f);
        pad.Set(GamepadControl.LowerButton, 0);
        runtime.RunFrame(0.25f);
        runtime.RunFrame(0);
        Assert.Equal(PlayerInputActions.Jump, scheme.Actions);
    }

    [Fact]
    public void APushOfTheStickCountsOnceHoweverTheThumbTrembles()
    {
        var pad = runtime.Devices.Connect(1);
        var scheme = Start<GamepadControlScheme>(scheme =>
            scheme.actions.Find("spinX")!.Bindings.Add(new InputBinding { Control = GamepadControl.RightStickX, DeadZone = 0 }));
        var asked = new List<PlayerInputActions>();
        foreach (var push in new[] { 0.6f, 0.92f, 0.97f, 0.95f, 0.88f, 0.93f, 0.7f, 0.1f, 0.95f, -1, 0 })
        {
            pad.Set(GamepadControl.RightStickX, push);
            runtime.RunFrame(0.1f);
            asked.Add(scheme.Actions & (PlayerInputActions.Turn90Right | PlayerInputActions.Turn90Left));
            scheme.UpdateControlScheme(0.1f);
        }

        Assert.Equal(
            [PlayerInputActions.Turn90Right, PlayerInputActions.Turn90Right, PlayerInputActions.Turn90Left],
            asked.Where(action => action != PlayerInputActions.None));
    }

    [Theory]
    [InlineData(DeviceKind.Keyboard, "SteeringSliderLongshot", ControlSchemes.Keyboard)]
    [InlineData(DeviceKind.Gamepad, "Keyboard", ControlSchemes.ExternalGamepad)]
    [InlineData(DeviceKind.Touch, null, ControlSchemes.SteeringSliderWithReverseButton)]
    [InlineData(DeviceKind.Touch, "SteeringSliderLongshot", ControlSchemes.SteeringSliderLongshot)]
    [InlineData(DeviceKind.Touch, "ExternalGamepad", ControlSchemes.SteeringSliderWithReverseButton)]
    [InlineData(DeviceKind.Touch, "steeringsliderlongshot", ControlSchemes.SteeringSliderWithReverseButton)]
    [InlineData(DeviceKind.Touch, "2", ControlSchemes.SteeringSliderWithReverseButton)]
    public void AMatchBeginsWithTheDeviceInUseAndForFingersWithTheLayoutThatTheyHadLast(DeviceKind device, string? stored, ControlSchemes expected)
    {
        runtime.Devices.InUse = device;
        if (stored is not null)
        {
            runtime.Preferences.SetText("controlScheme", stored);
        }

        Assert.Equal((expected, device), (StartManager().CurrentControlSchemeForConsole, runtime.Devices.InUse));
    }

    [Fact]
    public void WhoDrivesWithKeysOnceKeepsHisLayoutForFingers()
    {
        var manager = StartManager();
        manager.SetControlScheme(ControlSchemes.SteeringSliderLongshot);
        manager.SetControlScheme(ControlSchemes.Keyboard);
        runtime.Devices.InUse = DeviceKind.Touch;
        Assert.Equal(ControlSchemes.SteeringSliderLongshot, StartManager().CurrentControlSchemeForConsole);
    }

    [Fact]
    public void WhoeverTakesUpAnotherDeviceDrivesWithIt()
    {
        var pad = runtime.Devices.Connect(1);
        var manager = StartManager();
        manager.SetControlScheme(ControlSchemes.SteeringSliderLongshot);
        var screen = ((ControlSchemeBehaviour)manager.CurrentControlScheme).uiElementsToShow[0];
        Assert.True(screen.IsActive);

        Keys.Press(Key.Escape);
        runtime.RunFrame(0.1f);
        Assert.Equal(ControlSchemes.SteeringSliderLongshot, manager.CurrentControlSchemeForConsole);
        Keys.Press(Key.W);
        runtime.RunFrame(0.1f);
        Assert.Equal((ControlSchemes.Keyboard, false), (manager.CurrentControlSchemeForConsole, screen.IsActive));

        // A worn stick is no wish.
        pad.Set(GamepadControl.LeftStickX, 0.3f);
        runtime.RunFrame(0.1f);
        Assert.Equal(ControlSchemes.Keyboard, manager.CurrentControlSchemeForConsole);
        pad.Set(GamepadControl.LeftStickX, 1);
        runtime.RunFrame(0.1f);
        runtime.RunFrame(0.1f);
        Assert.Equal(ControlSchemes.ExternalGamepad, manager.CurrentControlSchemeForConsole);
        Assert.Equal(1, manager.CurrentControlScheme.SteeringValue);

        // Nor is one that leans against something.
        Keys.Release(Key.W);
        Keys.Press(Key.W);
        runtime.RunFrame(0.1f);
        runtime.RunFrame(0.1f);
        Assert.Equal(ControlSchemes.Keyboard, manager.CurrentControlSchemeForConsole);

        runtime.Devices.Touches.Begin(1, default);
        pad.Set(GamepadControl.LeftStickX, 0);
        runtime.RunFrame(0.1f);
        Assert.Equal((ControlSchemes.SteeringSliderLongshot, true), (manager.CurrentControlSchemeForConsole, screen.IsActive));
    }

    [Fact]
    public void WhoPullsOutTheLastGamepadReadsOfKeys()
    {
        var pads = new[] { runtime.Devices.Connect(1), runtime.Devices.Connect(2) };
        runtime.Devices.InUse = DeviceKind.Gamepad;
        runtime.Devices.Disconnect(pads[1]);
        Assert.Equal(DeviceKind.Gamepad, runtime.Devices.InUse);
        runtime.Devices.Disconnect(pads[0]);
        Assert.Equal(DeviceKind.Keyboard, runtime.Devices.InUse);
    }

    [Fact]
    public void AClickIsNoWishForTouchControls()
    {
        var manager = StartManager();
        runtime.Devices.Mouse.Press(MouseButton.Left);
        runtime.RunFrame(0.1f);
        Assert.Equal(ControlSchemes.Keyboard, manager.CurrentControlSchemeForConsole);
    }

    private static (float Steering, float Throttle, bool Brake, bool Gadget) Read(IControlScheme scheme) =>
        (scheme.SteeringValue, scheme.ThrottleValue, scheme.Brake, scheme.Gadget);

    private static T Start<T>(Action<T>? prepare = null) where T : ControlSchemeBehaviour, new()
    {
        var scheme = new SceneObject("scheme").Add<T>();
        prepare?.Invoke(scheme);
        scheme.Init();
        scheme.StartControlScheme();
        return scheme;
    }

    private static CKMainControlSchemeManager StartManager()
    {
        var owner = new SceneObject("controls");
        owner.SetActive(false);
        var manager = owner.Add<CKMainControlSchemeManager>();
        manager.keyboard = owner.Add<KeyboardControlScheme>();
        var gamepad = owner.Add<GamepadControlScheme>();
        gamepad.actions.Find("steering")!.Bindings.Add(new InputBinding { Control = GamepadControl.LeftStickX });
        manager.externalGamepad = gamepad;
        manager.steeringSliderLongshot = owner.Add<Screen>();
        manager.steeringSliderLongshot.uiElementsToShow = [new SceneObject("slider") { IsActive = false }];
        owner.SetActive(true);
        return manager;
    }

    /// <summary>Runs a frame; then the scheme does its own update, while the frame's keys still count.</summary>
    private void Update(ControlSchemeBehaviour scheme, float seconds)
    {
        void Run() => scheme.UpdateControlScheme(seconds);
        runtime.Loop.Append(Engine.Loop.FramePhase.Update, null, Run);
        runtime.RunFrame(seconds);
        runtime.Loop.Remove(Engine.Loop.FramePhase.Update, Run);
    }

    private sealed class Screen : ControlSchemeBehaviour
    {
        public override float SteeringValue => 0;

        public override float ThrottleValue => 0;

        public override bool Brake => true;

        public override bool Gadget => false;

        public override PlayerInputActions Actions => PlayerInputActions.None;

        public override void Init()
        {
        }

        public override void UpdateControlScheme(float deltaTime)
        {
        }
    }
}
