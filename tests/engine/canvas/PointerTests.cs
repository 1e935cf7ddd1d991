using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Devices;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Canvas;

public sealed class PointerTests : CanvasFixture
{
    [Fact]
    public void AClickGoesToTheForemostAndOnlyIfItEndsThere()
    {
        var clicks = new List<string>();
        foreach (var name in new[] { "back", "front" })
        {
            Add<Button>(name, 100, 100, 200, 100).Clicked += () => clicks.Add(name);
        }

        Click(150, 150);
        Drag(150, 150, 400, 150);
        Root.Owner.Transform.Find("front")!.Owner.SetActive(false);
        Click(150, 150);
        Assert.Equal(["front", "back"], clicks);
    }

    [Fact]
    public void SmallKeysAreEasyToHitAndLockedOnesDoNothing()
    {
        var clicks = 0;
        var button = Add<Button>("small", 100, 100, 20, 20);
        button.Clicked += () => clicks++;
        Click(70, 70);
        Click(60, 70);
        Assert.Equal(1, clicks);

        Root.Owner.Add<CanvasGroup>().IsInteractable = false;
        Click(110, 110);
        Assert.Equal(1, clicks);
        Assert.Same(button.Owner, Runtime.Canvases.FindAt(new Vector2(220, 220)));
    }

    [Fact]
    public void EachFingerIsToldFromPressToRelease()
    {
        var area = Add<TouchArea>("area", 0, 0, 400, 400).Owner.Add<Listener>();
        var touches = Runtime.Devices.Touches;
        touches.Begin(77, new Vector2(10, 10));
        Runtime.RunFrame(0);
        touches.Move(77, new Vector2(11, 10));
        touches.Begin(78, new Vector2(20, 20));
        Runtime.RunFrame(0);
        touches.End(77, new Vector2(900, 10));
        Runtime.RunFrame(0);
        Assert.Equal(
            ["0 potential", "0 down 10", "0 begin", "0 drag 1", "1 potential", "1 down 20", "0 drag 889", "0 up 900", "0 end"], area.Heard);
    }

    [Fact]
    public void WhoDragsAListDoesNotPressWhatLiesOnIt()
    {
        var list = Add<TouchArea>("list", 0, 0, 400, 400).Owner.Add<Listener>();
        list.KeepsThreshold = true;
        var clicks = 0;
        Add<Button>("card", 50, 50, 100, 100, (RectTransform)list.Transform).Clicked += () => clicks++;
        Drag(100, 100, 104, 100);
        Assert.Equal(1, clicks);
        Drag(100, 100, 120, 100);
        Assert.Equal(1, clicks);
        Assert.Equal(["0 potential", "0 potential", "0 begin", "0 drag 40", "0 end"], list.Heard);
    }

    [Fact]
    public void EventsCanBeMadeUp()
    {
        var area = Add<TouchArea>("area", 0, 0, 400, 400).Owner.Add<Listener>();
        var news = new PointerEvent { PointerId = 3, Position = new Vector2(7, 0) };
        Assert.True(area.Owner.SendPointerDown(news));
        Assert.True(news.IsUsed);
        Assert.Equal(["3 down 7"], area.Heard);
        Assert.False(Root.Owner.SendPointerDown(news));
    }

    private sealed class Listener
        : Behaviour, IPotentialDragHandler, IPointerDownHandler, IPointerUpHandler, IBeginDragHandler, IDragHandler, IEndDragHandler
    {
        public List<string> Heard { get; } = [];

        public bool KeepsThreshold { get; set; }

        public void OnPotentialDrag(PointerEvent pointer)
        {
            Heard.Add($"{pointer.PointerId} potential");
            pointer.UsesDragThreshold = KeepsThreshold;
        }

        public void OnPointerDown(PointerEvent pointer)
        {
            Heard.Add($"{pointer.PointerId} down {pointer.Position.X}");
            pointer.Use();
        }

        public void OnPointerUp(PointerEvent pointer) => Heard.Add($"{pointer.PointerId} up {pointer.Position.X}");

        public void OnBeginDrag(PointerEvent pointer) => Heard.Add($"{pointer.PointerId} begin");

        public void OnDrag(PointerEvent pointer) => Heard.Add($"{pointer.PointerId} drag {pointer.Delta.X}");

        public void OnEndDrag(PointerEvent pointer) => Heard.Add($"{pointer.PointerId} end");
    }
}
