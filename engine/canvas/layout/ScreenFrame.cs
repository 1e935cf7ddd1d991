using Zell.Engine.Devices;

namespace Zell.Engine.Canvas;

/// <summary>The screen as layouts see it: in units, with x to the right and y down from its upper left corner.</summary>
/// <param name="Side">How much is cut out of its sides; the larger cut-out counts on both, so that the middle stays the middle.</param>
/// <param name="Foot">How much is cut off at its foot.</param>
public readonly record struct ScreenFrame(float Width, float Height, float Side, float Foot)
{
    private const float Margin = 32;
    private const float MarginAtFoot = 24;
    private const float NarrowWidth = 1200;
    private const float LowHeight = 1100;

    public static ScreenFrame Current => Of(Runtime.Current.Devices.Display);

    public float Left => Side + Margin;

    public float Right => Width - Side - Margin;

    /// <summary>What lies at the foot ends here.</summary>
    public float Bottom => Height - MathF.Max(MarginAtFoot, Foot);

    public ScreenShape Shape => Height > Width
        ? Height < LowHeight ? ScreenShape.Low : ScreenShape.Tall
        : Width < NarrowWidth ? ScreenShape.Narrow : ScreenShape.Wide;

    public bool IsUpright => Height > Width;

    public static ScreenFrame Of(Display display)
    {
        var (unit, safe) = (CanvasRoot.ScaleOf(display), display.SafeArea);
        var side = MathF.Max(safe.X, display.Width - safe.Right);
        return new ScreenFrame(display.Width / unit, display.Height / unit, MathF.Max(0, side / unit), MathF.Max(0, safe.Y / unit));
    }
}

public enum ScreenShape
{
    Wide,

    /// <summary>Less than 1200 units across, such as 4:3.</summary>
    Narrow,

    /// <summary>Higher than it is wide.</summary>
    Tall,

    /// <summary>Upright, but less than 1100 units high.</summary>
    Low,
}
