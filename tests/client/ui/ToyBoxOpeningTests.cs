using Zell.Clankers.Rendering;
using Zell.Clankers.Ui;
using Zell.Engine;
using Zell.Engine.Devices;

namespace Zell.Clankers.Tests.Ui;

public sealed class ToyBoxOpeningTests : IDisposable
{
    private readonly Runtime runtime = new();

    public ToyBoxOpeningTests() => ModelFile.Register(runtime.Content);

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void WhatWasInABoxStaysUntilThePlayerHasSeenIt()
    {
        var box = runtime.Content.Instantiate("objects/screens/toy-box").Now().Get<ToyBoxOpening>()!;
        var timesClosed = 0;
        box.ClosedEvent = () => timesClosed++;
        box.Begin();
        Run(9);
        Assert.Equal((true, box.timeline.MarkerTime(1)), (box.IsOpen, box.timeline.Time));
        Click();
        Run(0.5f);
        Assert.Equal((false, 1), (box.IsOpen, timesClosed));

        // Pressed on its way it opens at once, but two seconds belong to what was in it, however often he presses.
        box.Begin();
        Run(0.2f);
        PressOnGamepad();
        Run(0.42f);
        Assert.Equal(box.timeline.MarkerTime(1), box.timeline.Time);
        Press();
        Run(1.8f);
        Assert.Equal(box.timeline.MarkerTime(1), box.timeline.Time);
        Run(0.8f);
        Assert.Equal((false, 2), (box.IsOpen, timesClosed));
    }

    private void Click()
    {
        runtime.Devices.Mouse.Press(MouseButton.Left);
        Run(0.02f);
        runtime.Devices.Mouse.Release(MouseButton.Left);
        Run(0.02f);
    }

    private void PressOnGamepad()
    {
        var gamepad = runtime.Devices.Connect(1);
        gamepad.Set(GamepadControl.RightButton, 1);
        Run(0.02f);
        gamepad.Set(GamepadControl.RightButton, 0);
        Run(0.02f);
    }

    private void Press()
    {
        runtime.Devices.Keyboard.Press(Key.A);
        runtime.Devices.Keyboard.Release(Key.A);
        Run(0.02f);
    }

    private void Run(float seconds)
    {
        for (var left = seconds; left > 1e-3f; left -= 0.02f)
        {
            runtime.RunFrame(0.02f);
        }
    }
}
