using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Desktop;
using Zell.Engine.Maths;

namespace Zell.Clankers.Tests.Desktop;

[Collection(GraphicsTests.Name)]
[Trait("Needs", "Graphics")]
public sealed class SkiaPainterTests(GraphicsThread graphics)
{
    private static readonly CanvasShape Ring = new("+ M2 12A10 10 0 1 1 22 12A10 10 0 1 1 2 12Z|- M8 12A4 4 0 1 1 16 12A4 4 0 1 1 8 12Z");
    private static readonly CanvasImage TwoPixels = new(2, 1, [255, 0, 0, 255, 0, 0, 255, 255]);

    /// <summary>Each kind of drawing, a point that it must reach and one that it must leave alone, on a black picture of 48 x 48.</summary>
    public static TheoryData<string, Vector2, Vector2> Drawings => new()
    {
        { "fill", new(24, 24), new(9, 9) },            // the corner is round
        { "outline", new(24, 8), new(24, 24) },
        { "slice", new(30, 12), new(18, 36) },         // a quarter from the top clockwise
        { "polygon", new(12, 12), new(36, 36) },
        { "line", new(24, 24), new(36, 12) },
        { "shape", new(6, 24), new(24, 24) },
        { "clip", new(12, 24), new(36, 24) },
        { "transform", new(36, 36), new(12, 12) },
        { "text", new(24, 24), new(44, 24) },
    };

    [Theory]
    [MemberData(nameof(Drawings))]
    public void DrawsWhereItSays(string kind, Vector2 inside, Vector2 outside)
    {
        var picture = SkiaPainter.Draw(48, 48, painter => Draw(painter, kind));
        Assert.Equal((255, 255, 255), picture[(int)inside.X, (int)inside.Y]);
        Assert.Equal((0, 0, 0), picture[(int)outside.X, (int)outside.Y]);
    }

    [Fact]
    public void ImagesAreTintedFadedAndFollowTheirPixels()
    {
        var changing = new CanvasImage(1, 1, [255, 255, 255, 255]);
        var picture = SkiaPainter.Draw(40, 10, painter =>
        {
            painter.Image(TwoPixels, new Box(0, 0, 10, 10), Color.White);
            painter.Fade(0.5f);
            painter.Image(changing, new Box(10, 0, 10, 10), new Color(1, 0, 0));
            changing.Change()[0] = 0;
            painter.Image(changing, new Box(20, 0, 10, 10), Color.White);
        });
        Assert.Equal((255, 0, 0), picture[1, 5]);
        Assert.Equal((0, 0, 255), picture[8, 5]);
        Assert.Equal((128, 0, 0), picture[15, 5]);
        Assert.Equal((0, 128, 128), picture[25, 5]);
    }

    [Fact]
    public void APictureLikeTheLastOneMakesNoGarbage() => graphics.Do(window =>
    {
        using var canvas = new CanvasSurface(window);
        void Frame()
        {
            var painter = canvas.Begin();
            foreach (var kind in Kinds)
            {
                Draw(painter, kind);
            }

            painter.Shadow(new Box(10, 10, 90, 40), 8, 9, Color.Black);
            painter.Image(TwoPixels, new Box(0, 0, 10, 10), new Color(1, 0, 1));
            canvas.End();
        }

        Assert.Equal(0, Allocations.Of(Frame));
    });

    private static readonly string[] Kinds = ["fill", "outline", "slice", "polygon", "line", "shape", "clip", "transform", "text"];

    private static void Draw(ICanvasPainter painter, string kind)
    {
        var all = new Box(8, 8, 32, 32);
        painter.Save();
        switch (kind)
        {
            case "fill":
                painter.Fill(all, 99, Color.White);
                break;
            case "outline":
                painter.Outline(all, 0, 4, Color.White);
                break;
            case "slice":
                painter.Slice(new Vector2(24, 24), 20, 0, 90, Color.White);
                break;
            case "polygon":
                painter.Polygon([new(0, 0), new(40, 0), new(0, 40)], Color.White);
                break;
            case "line":
                painter.Line([new(8, 8), new(40, 40)], 4, Color.White);
                break;
            case "shape":
                painter.Transform(Matrix3x2.CreateScale(2));
                painter.Shape(Ring, Color.White);
                break;
            case "clip":
                painter.Clip(new Box(0, 0, 24, 48), 4);
                painter.Fill(all, 0, Color.White);
                break;
            case "transform":
                painter.Transform(Matrix3x2.CreateTranslation(24, 24));
                painter.Transform(Matrix3x2.CreateScale(0.5f));
                painter.Fill(all, 0, Color.White);
                break;
            case "text":
                painter.Text("I", new Vector2(24 - (painter.Measure("I", new TextStyle(60)) / 2), 24), new TextStyle(60), Color.White);
                break;
        }

        painter.Restore();
    }
}
