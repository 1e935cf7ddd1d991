using System.Numerics;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Spreads its rectangle over the part of the screen that no cut-out covers. Its parent fills the screen.</summary>
[UpdateOrder(-2000)]
public sealed class FitInUISafeArea : Behaviour
{
    private (int Width, int Height, Engine.Maths.Rect SafeArea) last;

    /// <summary>Whether the larger cut-out counts on both sides, so that the middle of the screen stays the middle.</summary>
    public bool IsEven { get; set; }

    /// <summary>In units, how far what hangs at the foot keeps away from it anyway; only what is more than that lifts it.</summary>
    public float MarginAtFoot { get; set; }

    public void ApplySafeArea()
    {
        var display = Runtime.Current.Devices.Display;
        last = (display.Width, display.Height, display.SafeArea);
        var size = Vector2.Max(display.Size, Vector2.One);
        var min = display.SafeArea.Min / size;
        var max = (display.SafeArea.Min + display.SafeArea.Size) / size;
        if (IsEven)
        {
            min.X = MathF.Max(min.X, 1 - max.X);
            max.X = 1 - min.X;
        }

        min.Y = MathF.Max(0, min.Y - (MarginAtFoot * Runtime.Current.Canvases.ScaleFactor / size.Y));
        var rect = (RectTransform)Transform;
        (rect.AnchorMin, rect.AnchorMax, rect.AnchoredPosition, rect.SizeDelta) = (min, max, default, default);
    }

    protected override void OnAwake() => ApplySafeArea();

    /// <summary>Windows change their size, and phones are turned.</summary>
    protected override void OnUpdate()
    {
        var display = Runtime.Current.Devices.Display;
        if (last != (display.Width, display.Height, display.SafeArea))
        {
            ApplySafeArea();
        }
    }
}
