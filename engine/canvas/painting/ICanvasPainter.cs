using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Engine.Canvas;

/// <summary>
/// Draws flat pictures: the interface and the developer's overlays. It starts each frame with one unit a pixel, x to the right
/// and y down from the upper left corner of the screen.
/// </summary>
/// <remarks>
/// What a painter must do: smooth edges; colours that are not multiplied with their alpha; nothing for empty texts, boxes without
/// size or paths without points. Texts, shapes and images are the same objects frame after frame: a painter keeps what it made
/// of them, so that a picture like the last one allocates nothing, and lets go of what was not drawn for some seconds.
/// </remarks>
public interface ICanvasPainter
{
    /// <summary>Remembers transform, opacity and clip until the matching <see cref="Restore"/>.</summary>
    void Save();

    void Restore();

    /// <summary>From now on coordinates go through this matrix before those that hold already.</summary>
    void Transform(in Matrix3x2 matrix);

    /// <summary>
    /// From now on everything is that much clearer, on top of what holds already. Each call fades alone, not the group as a picture.
    /// </summary>
    void Fade(float opacity);

    /// <summary>From now on only what lies inside the box, too, is drawn.</summary>
    void Clip(in Box box, float radius = 0);

    /// <param name="box">What to fill.</param>
    /// <param name="radius">Of the corners; at most half of the shorter side counts.</param>
    /// <param name="color">Its colour.</param>
    void Fill(in Box box, float radius, Color color);

    /// <summary>Draws a line along the edge of the box, half of it inside.</summary>
    void Outline(in Box box, float radius, float width, Color color);

    /// <summary>Fills the box with an edge that fades out over about twice the blur.</summary>
    void Shadow(in Box box, float radius, float blur, Color color);

    /// <summary>Fills a slice of a disc. Degrees count clockwise from the top; a slice of 360 is the whole disc.</summary>
    void Slice(Vector2 centre, float radius, float from, float degrees, Color color);

    /// <summary>Fills what the corners enclose.</summary>
    void Polygon(ReadOnlySpan<Vector2> corners, Color color);

    /// <summary>Draws a line with round ends and joints.</summary>
    void Line(ReadOnlySpan<Vector2> points, float width, Color color);

    /// <summary>Draws the shape in its own coordinates.</summary>
    void Shape(CanvasShape shape, Color color);

    /// <summary>Draws the image into the box, its colours multiplied with the tint.</summary>
    void Image(CanvasImage image, in Box box, Color tint);

    /// <summary>Draws one line of text in Inter.</summary>
    /// <param name="text">The text, with letters of any script that the font has.</param>
    /// <param name="start">The left end of the line, at half the height of its capitals.</param>
    /// <param name="style">Size, weight and spacing.</param>
    /// <param name="color">Its colour.</param>
    void Text(string text, Vector2 start, in TextStyle style, Color color);

    /// <summary>The width that the text takes, spacing included.</summary>
    float Measure(string text, in TextStyle style);
}
