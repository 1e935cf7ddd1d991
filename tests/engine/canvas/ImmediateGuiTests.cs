using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Devices;
using Zell.Engine.Loop;

namespace Zell.Clankers.Tests.Canvas;

public sealed class ImmediateGuiTests : CanvasFixture
{
    private readonly RecordingPainter painter = new();

    [Fact]
    public void AMenuIsUsedWithTheMouseAndKeepsClicksFromTheGame()
    {
        var presses = 0;
        var speed = 0f;
        var width = 0f;
        var clicksBehind = 0;
        Add<Button>("behind", 0, 0, 1280, 720).Clicked += () => clicksBehind++;
        Runtime.Canvases.Debug.Drawing += gui =>
        {
            gui.MoveTo(new Vector2(100, 50), 2);
            gui.BeginBox();
            presses += gui.Button("Restart", 100) ? 1 : 0;
            gui.BeginRow();
            speed = gui.Slider(speed, 0, 10, 100);
            gui.Label("1234");
            gui.End();
            width = gui.End().X;
        };
        Press(1200, 100);
        Assert.Equal((0, 1), (presses, clicksBehind));

        // The key is 6 units inside the box, which begins at pixel (100, 50); the slider is one line below.
        Press(150, 80);
        Press(100 + (2 * 56), 50 + (2 * (6 + 22 + 4 + 11)));
        Assert.Equal((1, 5, 1), (presses, speed, clicksBehind));
        Assert.Equal(6 + 100 + 4 + 28 + 6, width);
    }

    private void Press(float x, float yFromTop)
    {
        Mouse.MoveTo(new Vector2(x, 1440 - yFromTop));
        Frame();
        Mouse.Press(MouseButton.Left);
        Frame();
        Mouse.Release(MouseButton.Left);
        Frame();
    }

    private void Frame()
    {
        Runtime.Loop.Append(FramePhase.Render, null, Paint);
        Runtime.RunFrame(0);
        Runtime.Loop.Remove(FramePhase.Render, Paint);
    }

    private void Paint() => Runtime.Canvases.Paint(painter);
}
