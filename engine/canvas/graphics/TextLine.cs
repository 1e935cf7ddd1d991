using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Engine.Canvas;

public enum TextAlign
{
    Start,
    Middle,
    End,
}

/// <summary>
/// A line of text that fits: one that is too long shrinks to 78 %, though not below 22, and then ends in "…". What was found out
/// is kept until the text changes, so each line on the screen needs one of these.
/// </summary>
public sealed class TextLine
{
    private const float LeastShrink = 0.78f;
    private const float LeastSize = 22;

    private string? text;
    private TextStyle style;
    private float limit;
    private string shown = "";
    private TextStyle fitted;
    private float width;

    /// <summary>Gives the width that the line takes.</summary>
    public float Fit(ICanvasPainter painter, string text, in TextStyle style, float limit = float.MaxValue)
    {
        // A letter that only a font of the system has comes a moment later, and has a width of its own.
        if (text != this.text || style != this.style || limit != this.limit || width != painter.Measure(shown, fitted))
        {
            (this.text, this.style, this.limit) = (text, style, limit);
            (shown, fitted) = (text, style);
            width = painter.Measure(text, style);
            if (width > limit)
            {
                Shorten(painter);
            }
        }

        return width;
    }

    /// <summary>Draws the line; its start, middle or end stands at the point, which lies at half the height of the capitals.</summary>
    public void Paint(
        ICanvasPainter painter,
        string text,
        Vector2 at,
        in TextStyle style,
        Color color,
        TextAlign align = TextAlign.Start,
        float limit = float.MaxValue)
    {
        Fit(painter, text, style, limit);
        var before = align switch { TextAlign.Start => 0, TextAlign.Middle => width / 2, _ => width };
        painter.Text(shown, at with { X = at.X - before }, fitted, color);
    }

    private void Shorten(ICanvasPainter painter)
    {
        var size = style.Size * MathF.Max(LeastShrink, limit / width);
        fitted = style with { Size = MathF.Max(MathF.Min(style.Size, LeastSize), size) };
        width = painter.Measure(shown, fitted);
        for (var length = text!.Length - 1; width > limit && length > 0; length--)
        {
            length -= char.IsLowSurrogate(text[length]) ? 1 : 0;   // half a sign is none
            shown = string.Concat(text.AsSpan(0, length).TrimEnd(), "…");
            width = painter.Measure(shown, fitted);
        }
    }
}
