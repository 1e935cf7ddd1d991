using System.Numerics;
using SDL;
using Zell.Engine;
using Zell.Engine.Desktop;
using Zell.Engine.Devices;
using static SDL.SDL3;

namespace Zell.Clankers.Tests.Desktop;

/// <summary>What the system reports arrives at the engine's devices, also when it is over within a frame.</summary>
[Collection(GraphicsTests.Name)]
[Trait("Needs", "Graphics")]
public sealed unsafe class DeviceFeedTests(GraphicsThread graphics)
{
    private void InFrame(SDL_Event[] happened, Action<InputDevices> check) => graphics.Do(window =>
    {
        using var runtime = new Runtime();
        window.Connect(runtime);
        foreach (var one in happened)
        {
            var copy = one;
            SDL_PushEvent(&copy);
        }

        var checkedAll = false;
        runtime.Loop.Append(Engine.Loop.FramePhase.Update, null, () =>
        {
            check(runtime.Devices);
            checkedAll = true;
        });
        runtime.RunFrame(1 / 60f);
        window.Disconnect();
        Assert.True(checkedAll);
    });

    [Fact]
    public void AKeyPressedAndReleasedWithinAFrameCounts() => InFrame(
        [Key(SDL_EventType.SDL_EVENT_KEY_DOWN), Key(SDL_EventType.SDL_EVENT_KEY_UP)],
        devices =>
        {
            Assert.True(devices.Keyboard.WasPressed(Engine.Devices.Key.W));
            Assert.True(devices.Keyboard.IsHeld(Engine.Devices.Key.W));
        });

    [Fact]
    public void TheMousePointsUpwards() => InFrame(
        [new() { button = new() { type = SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, button = 1, x = 30, y = 20 } }],
        devices =>
        {
            Assert.True(devices.Mouse.WasPressed(MouseButton.Left));
            Assert.Equal(new Vector2(30, devices.Display.Height - 20), devices.Mouse.Position);
        });

    [Theory]
    [InlineData(1, 1)]
    [InlineData(120, 2)]
    public void AClickThatTheSystemTellsTwiceIsOne(ulong milliseconds, int clicks) => InFrame(
        [
            Button(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, 1, 1000), Button(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, 1, 1000),
            Button(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, 2, 1000 + milliseconds), Button(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP, 2, 1000 + milliseconds),
        ],
        devices => Assert.Equal(clicks, devices.Touches.Count));

    [Fact]
    public void FingersTouchPixels() => InFrame(
        [new() { tfinger = new() { type = SDL_EventType.SDL_EVENT_FINGER_DOWN, fingerID = (SDL_FingerID)7, x = 0.25f, y = 0 } }],
        devices =>
        {
            Assert.Equal(1, devices.Touches.Count);
            Assert.Equal(new Vector2(devices.Display.Width * 0.25f, devices.Display.Height), devices.Touches[0].Position);
        });

    [Fact]
    public void AGamepadIsThereOnceItIsPluggedIn() => graphics.Do(window =>
    {
        using var runtime = new Runtime();
        window.Connect(runtime);
        var description = new SDL_VirtualJoystickDesc
        {
            version = (uint)sizeof(SDL_VirtualJoystickDesc),
            type = (ushort)SDL_JoystickType.SDL_JOYSTICK_TYPE_GAMEPAD,
            naxes = 6,
            nbuttons = 15,
        };
        var id = SDL_AttachVirtualJoystick(&description);
        runtime.RunFrame(1 / 60f);
        var gamepad = Assert.Single(runtime.Devices.Gamepads);

        var stick = SDL_OpenJoystick(id);
        SDL_SetJoystickVirtualButton(stick, 0, true);
        SDL_SetJoystickVirtualAxis(stick, 1, -32768);
        var seen = (0f, 0f);
        runtime.Loop.Append(Engine.Loop.FramePhase.Update, null, () =>
            seen = (gamepad[GamepadControl.LowerButton], gamepad[GamepadControl.LeftStickY]));
        runtime.RunFrame(1 / 60f);
        Assert.Equal((1f, 1f), seen);

        SDL_CloseJoystick(stick);
        SDL_DetachVirtualJoystick(id);
        runtime.RunFrame(1 / 60f);
        Assert.Empty(runtime.Devices.Gamepads);
        window.Disconnect();
    });

    private static SDL_Event Button(SDL_EventType type, byte clicks, ulong milliseconds) =>
        new() { button = new() { type = type, button = 1, clicks = clicks, timestamp = milliseconds * 1_000_000 } };

    private static SDL_Event Key(SDL_EventType type) => new() { key = new() { type = type, scancode = SDL_Scancode.SDL_SCANCODE_W } };
}
