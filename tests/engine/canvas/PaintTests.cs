using System.Numerics;
using Zell.Engine.Canvas;

namespace Zell.Clankers.Tests.Canvas;

public sealed class PaintTests : CanvasFixture
{
    private readonly RecordingPainter painter = new();

    [Fact]
    public void CanvasesAreDrawnFromBackToFrontInPixels()
    {
        var front = CanvasRoot.Create("front");
        front.Order = 1;
        var hidden = CanvasRoot.Create("hidden");
        hidden.Enabled = false;
        Add<Panel>("last", 0, 0, 10, 10, front.Rect);
        Add<Panel>("never", 0, 0, 10, 10, hidden.Rect);
        var first = Add<Panel>("first", 100, 0, 200, 20);
        first.Owner.Add<CanvasGroup>().Alpha = 0.5f;
        Add<Panel>("second", 0, 0, 50, 5, first.Rect);
        Assert.Equal(
            ["fill 200,1400 to 600,1440 at 0.5", "fill 200,1430 to 300,1440 at 0.5", "fill 0,1420 to 20,1440 at 1"], Paint());
    }

    [Fact]
    public void LongTextsShrinkThenEndInAnEllipsisOrBreak()
    {
        // The recording painter's letters are half as wide as they are high.
        var label = Add<Label>("label", 0, 0, 100, 40);
        label.Size = 30;
        label.Text = "1234567";
        Assert.Equal(["text 1234567 28.6"], Paint());
        label.Text = "123456789012";
        Assert.Equal(["text 1234567… 23.4"], Paint());
        label.MaximumLines = 3;
        label.Text = "one two\nand three";
        Assert.Equal(["text one 30.0", "text two 30.0", "text and thr… 23.4"], Paint());
    }

    [Fact]
    public void AGraphicThatFailsIsSwitchedOffAndTheOthersAreDrawn()
    {
        Add<Broken>("broken", 0, 0, 10, 10);
        Add<Panel>("panel", 0, 0, 10, 10);
        Assert.Single(Paint());
        Assert.Single(Paint());
    }

    [Fact]
    public void AFrameOfTheInterfaceAllocatesNothing()
    {
        for (var i = 0; i < 50; i++)
        {
            Add<Button>("button", i * 20, 100, 100, 100).Text = "PLAY";
            Add<Label>("label", i * 20, 300, 100, 40).Text = "Far too long for this place";
            Add<Toggle>("toggle", i * 20, 500, 112, 56);
        }

        painter.IsSilent = true;
        Assert.Equal(0, Allocations.Of(Frame));

        void Frame()
        {
            Mouse.MoveTo(new Vector2(300 + Runtime.Time.FrameCount, 250));
            Runtime.RunFrame(0.1f);
            Runtime.Canvases.Paint(painter);
        }
    }

    private List<string> Paint()
    {
        painter.Calls.Clear();
        Runtime.Canvases.Paint(painter);
        return painter.Calls;
    }

    private sealed class Broken : Graphic
    {
        protected override void Paint(ICanvasPainter painter, Box box) => throw new InvalidOperationException("boom");
    }
}
