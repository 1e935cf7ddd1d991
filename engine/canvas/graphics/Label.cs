using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Engine.Canvas;

/// <summary>A text. On one line it shrinks to fit; with more it breaks at blanks and stands in the middle of its height.</summary>
public class Label : Graphic
{
    private const float LineHeight = 1.35f;

    private readonly List<string> broken = [];
    private readonly List<TextLine> lines = [];
    private (string Text, TextStyle Style, float Width) key;

    public override Color Color { get; set; } = Palette.Ink;

    public string Text { get; set; } = "";

    public float Size { get; set; } = 26;

    public FontWeight Weight { get; set; } = FontWeight.Bold;

    public TextAlign Align { get; set; } = TextAlign.Start;

    /// <summary>How many lines there may be; what is left over goes into the last.</summary>
    public int MaximumLines { get; set; } = 1;

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        var style = new TextStyle(Size, Weight);
        if (key != (Text, style, box.Width))
        {
            key = (Text, style, box.Width);
            Break(painter, style, box.Width);
        }

        var x = Align switch { TextAlign.Start => 0, TextAlign.Middle => box.Width / 2, _ => box.Width };
        var step = Size * LineHeight;
        var y = (box.Height / 2) - (step * (broken.Count - 1) / 2);
        for (var i = 0; i < broken.Count; i++)
        {
            lines[i].Paint(painter, broken[i], new Vector2(x, y + (i * step)), style, Color, Align, box.Width);
        }
    }

    private void Break(ICanvasPainter painter, in TextStyle style, float width)
    {
        broken.Clear();
        var rest = Text;
        while (rest.Length > 0 && broken.Count < MaximumLines - 1)
        {
            var end = EndOfLine(painter, rest, style, width);
            broken.Add(rest[..end].TrimEnd());
            rest = rest[end..].TrimStart(' ', '\n');
        }

        if (rest.Length > 0)
        {
            broken.Add(rest.Replace('\n', ' '));
        }

        while (lines.Count < broken.Count)
        {
            lines.Add(new TextLine());
        }
    }

    /// <summary>The last blank up to which the text fits, or the first one if not even a word does.</summary>
    private static int EndOfLine(ICanvasPainter painter, string text, in TextStyle style, float width)
    {
        var stop = text.IndexOf('\n');
        var paragraph = stop < 0 ? text : text[..stop];
        var end = 0;
        while (end < paragraph.Length)
        {
            var next = paragraph.IndexOf(' ', end + 1);
            next = next < 0 ? paragraph.Length : next;
            if (end > 0 && painter.Measure(paragraph[..next], style) > width)
            {
                break;
            }

            end = next;
        }

        return end;
    }
}
