using System.Numerics;
using Zell.Engine.Devices;
using Zell.Engine.Scenes;

namespace Zell.Engine.Canvas;

/// <summary>
/// Spreads its object over the whole screen and draws what hangs below it. The screen is 720 units high, and at least 960 wide.
/// Below another canvas it only switches its part of the picture on and off.
/// </summary>
public sealed class CanvasRoot : Behaviour
{
    private const float Height = 720;
    private const float LeastWidth = 960;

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

    internal void Fit(Display display)
    {
        ScaleFactor = MathF.Max(MathF.Min(display.Height / Height, display.Width / LeastWidth), 1e-3f);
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
