using Zell.Engine.Content;

namespace Zell.Engine.Canvas;

/// <summary>A drawing of one colour, such as an icon on a grid of 24, kept as text.</summary>
public sealed class CanvasShape : DataAsset
{
    public CanvasShape()
    {
    }

    public CanvasShape(string drawing) => Drawing = drawing;

    /// <summary>
    /// Steps between bars. Each is a kind and the path of an SVG: "+" adds what the path encloses, "-" cuts it out, "s2" adds its
    /// line drawn 2 wide with round ends, "x2" cuts that out.
    /// </summary>
    public string Drawing { get; init; } = "";
}
