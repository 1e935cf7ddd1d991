using System.Numerics;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Devices;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Makes a part of the display larger where fingers play. It grows and shrinks about its pivot.</summary>
[UpdateOrder(-400)]
public sealed class SizeByDevice : Behaviour
{
    public float scale = 0.8f;

    public float touchScale = 1;

    /// <summary>Where it is then, if that is another place.</summary>
    public Vector2? touchPosition;

    /// <summary>How many units of width it needs; on a screen with less it shrinks.</summary>
    public float width;

    private Vector2 position;

    protected override void OnAwake() => position = ((RectTransform)Transform).AnchoredPosition;

    protected override void OnEnable() => Fit();

    protected override void OnUpdate() => Fit();

    private void Fit()
    {
        var isTouch = Runtime.Current.Devices.InUse == DeviceKind.Touch;
        var room = width > 0 ? MathF.Min(1, ScreenFrame.Current.Width / width) : 1;
        var rect = (RectTransform)Transform;
        rect.LocalScale = new Vector3((isTouch ? touchScale : scale) * room);
        if (touchPosition is { } other)
        {
            rect.AnchoredPosition = isTouch ? other : position;
        }
    }
}
