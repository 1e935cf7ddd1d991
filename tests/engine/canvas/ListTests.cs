using System.Numerics;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Devices;

namespace Zell.Clankers.Tests.Canvas;

public sealed class ListTests : CanvasFixture
{
    private readonly List<int> chosen = [];
    private ScrollArea area = null!;

    [Fact]
    public void FingersAndTheWheelScrollAndClicksStillChoose()
    {
        ShowRows();
        Click(300, 350);
        Drag(300, 350, 300, 450);
        Assert.InRange(area.Offset.Y, 90, 400);
        Assert.Equal([0], chosen);

        Mouse.MoveTo(new Vector2(600, 700));
        Mouse.Turn(-100);
        Frames(60);
        Assert.Equal(700, area.Offset.Y, 1f);
        Click(300, 350);
        Assert.Equal([0, 7], chosen);

        // Outside of its window nothing of the list can be hit.
        Click(300, 450);
        Assert.Equal([0, 7], chosen);
    }

    [Fact]
    public void WhoWalksWithKeysSeesWhereHeIs()
    {
        ShowRows();
        Root.TakesKeys = true;
        for (var i = 0; i < 7; i++)
        {
            Press(Key.Down);
        }

        Frames(60);
        Press(Key.Return);
        Assert.Equal([6], chosen);
        Assert.InRange(area.Offset.Y, 400, 600);
    }

    [Fact]
    public void ARowStandsSideBySideWithoutWhatIsHidden()
    {
        var row = RectTransform.Create("row", Root.Owner).Owner.Add<Row>();
        row.Gap = 10;
        foreach (var width in new[] { 100, 50, 30 })
        {
            RectTransform.Create("item", row.Owner).SizeDelta = new Vector2(width, 20);
        }

        row.Transform.GetChild(1).Owner.IsActive = false;
        Frames(1);
        Assert.Equal((140, 110), (row.Rect.Size.X, ((RectTransform)row.Transform.GetChild(2)).AnchoredPosition.X));
    }

    /// <summary>Ten rows of 100 behind a window of 300.</summary>
    private void ShowRows()
    {
        area = Add<ScrollArea>("window", 100, 100, 400, 300);
        var content = RectTransform.Create("rows", area.Owner).PlaceAt(new Vector2(0, 1), default, new Vector2(400, 0));
        var grid = content.Owner.Add<Grid>();
        (grid.Columns, grid.Cell, grid.Gap) = (1, new Vector2(0, 100), 0);
        for (var i = 0; i < 10; i++)
        {
            var row = i;
            RectTransform.Create($"row {i}", content.Owner).Owner.Add<Button>().Clicked += () => chosen.Add(row);
        }

        Frames(1);
    }

    private void Frames(int count)
    {
        for (var i = 0; i < count; i++)
        {
            Runtime.RunFrame(0.05f);
        }
    }

    private void Press(params Key[] keys)
    {
        foreach (var key in keys)
        {
            Runtime.Devices.Keyboard.Press(key);
            Runtime.Devices.Keyboard.Release(key);
            Runtime.RunFrame(0.05f);
        }
    }
}
