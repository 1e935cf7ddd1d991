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
        Assert.Equal((true, box.timeline.MarkerTime(0)), (box.IsOpen, box.timeline.Time));
        Press();
        Run(0.5f);
        Assert.Equal((false, 1), (box.IsOpen, timesClosed));

        // Whoever presses on the way has the contents at once, and two seconds for them however often he presses.
        box.Begin();
        Run(0.2f);
        Press();
        Assert.Equal(box.timeline.MarkerTime(0), box.timeline.Time);
        Press();
        Run(1.8f);
        Assert.Equal(box.timeline.MarkerTime(0), box.timeline.Time);
        Run(0.8f);
        Assert.Equal((false, 2), (box.IsOpen, timesClosed));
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
