using Zell.Engine.Content;

namespace Zell.Engine.Canvas;

/// <summary>A drawing of one colour, such as an icon on a grid of 24, kept as text.</summary>
public sealed class CanvasShape : DataAsset
{
    /// <summary>A crossed box, for a shape that can't be loaded.</summary>
    public static readonly CanvasShape Missing = new("+ M2 2H22V22H2Z|x2.4 M7 7L17 17M17 7L7 17");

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
