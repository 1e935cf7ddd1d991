using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Engine.Devices;

/// <summary>What the game is shown on, in pixels, y up.</summary>
public sealed class Display
{
    public int Width { get; private set; } = 1280;

    public int Height { get; private set; } = 720;

    public Vector2 Size => new(Width, Height);

    /// <summary>The part that no cut-out and no rounded corner covers.</summary>
    public Rect SafeArea { get; private set; } = new(0, 0, 1280, 720);

    /// <summary>Told by whoever opened the window; without a safe area all of it is safe.</summary>
    public void Resize(int width, int height, Rect? safeArea = null)
    {
        (Width, Height) = (width, height);
        SafeArea = safeArea ?? new Rect(0, 0, width, height);
    }
}
