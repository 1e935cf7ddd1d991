using System.Numerics;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Devices;

namespace Zell.Clankers.Tests.Canvas;

/// <summary>A canvas of 1280 by 720 units on a display of twice as many pixels.</summary>
public abstract class CanvasFixture : IDisposable
{
    protected CanvasFixture()
    {
        Runtime.Devices.Display.Resize(2560, 1440);
        Root = CanvasRoot.Create("canvas");
    }

    protected Runtime Runtime { get; } = new();

    protected CanvasRoot Root { get; }

    protected Mouse Mouse => Runtime.Devices.Mouse;

    public void Dispose()
    {
        Runtime.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>Adds something whose lower left corner is at that unit of the screen.</summary>
    protected T Add<T>(string name, float x, float y, float width, float height, RectTransform? parent = null)
        where T : Graphic, new()
    {
        var rect = RectTransform.Create(name, (parent ?? Root.Rect).Owner);
        return rect.PlaceAt(Vector2.Zero, new Vector2(x, y), new Vector2(width, height)).Owner.Add<T>();
    }

    /// <summary>Presses the mouse at a unit of the screen, moves it on and lifts it, a frame each.</summary>
    protected void Drag(float x, float y, float toX, float toY)
    {
        Mouse.MoveTo(new Vector2(x, y) * 2);
        Mouse.Press(MouseButton.Left);
        Runtime.RunFrame(0.1f);
        Mouse.MoveTo(new Vector2(toX, toY) * 2);
        Runtime.RunFrame(0.1f);
        Mouse.Release(MouseButton.Left);
        Runtime.RunFrame(0.1f);
    }

    protected void Click(float x, float y) => Drag(x, y, x, y);
}
