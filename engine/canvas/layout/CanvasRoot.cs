using System.Numerics;
using Zell.Engine.Devices;
using Zell.Engine.Scenes;

namespace Zell.Engine.Canvas;

/// <summary>
/// Spreads its object over the whole screen and draws what hangs below it. The shorter side of the screen is at least 720 units
/// long, the longer one at least 960: as few as possible, so that everything is as large as possible.
/// Below another canvas it only switches its part of the picture on and off.
/// </summary>
public sealed class CanvasRoot : Behaviour
{
    private const float LeastShorter = 720;
    private const float LeastLonger = 960;

    /// <summary>Canvases with a higher number lie in front of the others.</summary>
    public int Order { get; set; }

    /// <summary>Whether arrow keys and gamepads move between the controls here. Off in a match, where they drive.</summary>
    public bool TakesKeys { get; set; }

    /// <summary>Pixels to a unit.</summary>
    public float ScaleFactor { get; private set; } = 1;

    public RectTransform Rect => (RectTransform)Transform;

    /// <summary>Makes a canvas as a root of the active scene.</summary>
    public static CanvasRoot Create(string name)
    {
        var canvas = RectTransform.Create(name).Owner.Add<CanvasRoot>();
        return canvas;
    }

    internal static float ScaleOf(Display display)
    {
        var (shorter, longer) = (MathF.Min(display.Width, display.Height), MathF.Max(display.Width, display.Height));
        return MathF.Max(MathF.Min(shorter / LeastShorter, longer / LeastLonger), 1e-3f);
    }

    internal void Fit(Display display)
    {
        ScaleFactor = ScaleOf(display);
        Rect.LocalScale = new Vector3(ScaleFactor);
        Rect.Size = display.Size / ScaleFactor;
        Rect.LocalPosition = new Vector3(Rect.Pivot * display.Size, 0);
    }

    protected override void OnEnable()
    {
        if (Transform is not RectTransform)
        {
            throw new InvalidOperationException($"'{Owner.Path}' is no rectangle, so no canvas can hang from it.");
        }

        if (Owner.Parent?.GetInParents<CanvasRoot>() is null)
        {
            Runtime.Current.Canvases.Add(this);
        }
    }

    protected override void OnDisable() => Runtime.Current.Canvases.Remove(this);
}
