using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Clankers.Tests.Canvas;

public sealed class LayoutTests : CanvasFixture
{
    [Theory]
    [InlineData(1280, 720, 1, 1280, 720)]
    [InlineData(2560, 1080, 1.5f, 1706.6667f, 720)]
    [InlineData(960, 960, 1, 960, 960)]
    [InlineData(720, 1280, 1, 720, 1280)]
    public void AScreenIs720By960UnitsOrMoreEitherWayUp(
        int width, int height, float scale, float unitsWide, float unitsHigh)
    {
        Runtime.Devices.Display.Resize(width, height);
        Runtime.RunFrame(0);
        Assert.Equal(scale, Root.ScaleFactor, 1e-4f);
        Assert.Equal(new Vector2(unitsWide, unitsHigh), Root.Rect.Size, (a, b) => Vector2.Distance(a, b) < 0.01f);
    }

    [Fact]
    public void CornersArePixelsOfTheScreen()
    {
        var panel = Add<Panel>("panel", 0, 0, 100, 50).Rect;
        panel.PlaceAt(new Vector2(1, 0), new Vector2(-10, 20), new Vector2(100, 50));
        Assert.Equal((new Vector2(2340, 40), new Vector2(2540, 140)), Corners(panel));

        // The parent grows, and what hangs from its edges follows.
        var child = RectTransform.Create("child", panel.Owner).Fill(5);
        Assert.Equal((new Vector2(2350, 50), new Vector2(2530, 130)), Corners(child));
        panel.Size = new Vector2(200, 50);
        Assert.Equal((new Vector2(2150, 50), new Vector2(2530, 130)), Corners(child));
        Assert.Equal(new Rect(-95, -20, 190, 40), child.Rect);
    }

    [Fact]
    public void AWorldPositionBecomesAnAnchoredOne()
    {
        var knob = Add<Panel>("knob", 100, 100, 50, 50).Rect;
        knob.Position = new Vector3(600, 400, 0);
        Assert.Equal(new Vector2(300, 200), knob.AnchoredPosition);
        knob.AnchoredPosition = new Vector2(100, 100);
        Assert.Equal(new Vector3(200, 200, 0), knob.Position);
    }

    private static (Vector2 Min, Vector2 Max) Corners(RectTransform rect)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        return (new Vector2(corners[0].X, corners[0].Y), new Vector2(corners[2].X, corners[2].Y));
    }
}
