/*
 * Draws the text lines and graphs of the debug display, in units of its rectangle, y down from the
 * upper left corner. PaintLogs stacks its lines from the top, with linesDrawn as the cursor that
 * PaintLog moves on. PaintGraphs sets the graphs at the right edge, one area to a group, and adds
 * the value under the mouse.
 */
using System.Globalization;
using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Engine.Canvas;

public sealed partial class DebugGUI
{
    /// <summary>
    /// The box beside the mouse is LookWidth wide and high, so it holds 55 / 11 = 5 lines; a sixth
    /// graph of a group writes below it.
    /// </summary>
    private const int LookWidth = 55;
    private const int LookLine = 11;

    private static readonly TextStyle LookStyle = new(10);
    private static readonly Color Look = Color.Hex(0xFFEB04).WithAlpha(0.75f);

    private void PaintLogs(ICanvasPainter painter)
    {
        linesDrawn = 0;
        foreach (var key in attributeKeys)
        {
            // An attribute with a graph is left to PaintGraphs, and one whose owner isn't running
            // gets no line.
            if (key.Graph is null && key.Owner.IsRunning)
            {
                PaintLog(painter, string.Create(CultureInfo.InvariantCulture, $"{key.Owner.Owner.Name} {key.Name}: {key.Value}"));
            }
        }

        for (var line = 0; line < persistentLogs.Count; line++)
        {
            PaintLog(painter, persistentLogs.GetAt(line).Value);
        }

        // Stands only between two kinds of lines, so not if either side is empty.
        if (linesDrawn > 0 && transientLogs.Count > 0)
        {
            PaintLog(painter, Separator);
        }

        foreach (var (text, _) in transientLogs)
        {
            PaintLog(painter, text);
        }
    }

    private void PaintLog(ICanvasPainter painter, string text) =>
        PaintLine(painter, text, new Vector2(0, linesDrawn++ * LineHeight), Color.White);

    private void PaintGraphs(ICanvasPainter painter, in Box box)
    {
        for (var index = 0; index < graphs.Count; index++)
        {
            var graph = graphs.GetAt(index).Value;
            // The place within the group: with groups 0, 1, 0 the third graph gets 1, so its label
            // stands one line below that of the first.
            var before = CountGroup(graph.Group, index);
            var area = new Box(box.Right - DebugGraph.Width, graph.Group * GroupDistance, DebugGraph.Width, DebugGraph.Height);
            if (before == 0)
            {
                // Only the first of a group fills the area; a later fill would cover the graphs
                // already drawn there.
                painter.Fill(area, 0, backgroundColor);
            }

            graph.Paint(painter, area);
            var width = painter.Measure(graph.Label, Style) + (2 * Padding);
            PaintLine(painter, graph.Label, new Vector2(area.X - width, area.Y + (before * LineHeight)), graph.Color);
            PaintValueAtMouse(painter, graph, area, before);
        }
    }

    /// <summary>The value under the mouse, beside a line through it.</summary>
    private void PaintValueAtMouse(ICanvasPainter painter, DebugGraph graph, in Box area, int before)
    {
        var mouse = Rect.FromScreen(Runtime.Current.Devices.Mouse.Position);
        // FromScreen gives y up from the rectangle's origin, while the areas count down from its
        // upper left corner.
        var point = new Vector2(mouse.X - Rect.Rect.X, Rect.Rect.Top - mouse.Y);
        if (!Runtime.Current.Devices.Mouse.IsPresent || !area.Contains(point))
        {
            return;
        }

        if (before == 0)
        {
            painter.Fill(new Box(point.X, area.Y, 1, area.Height), 0, Look);
            painter.Fill(new Box(point.X - LookWidth - Padding, area.Y, LookWidth, LookWidth), 0, Color.Black.WithAlpha(0.5f));
        }

        // One unit of width is one column: with the area at 500 and the mouse at 512.7, column 12
        // is read.
        var value = graph.GetValue((int)(point.X - area.X)).ToString("F3", CultureInfo.InvariantCulture);
        painter.Text(value, new Vector2(point.X - LookWidth, area.Y + ((before + 0.5f) * LookLine)), LookStyle, graph.Color);
    }

    private void PaintLine(ICanvasPainter painter, string text, Vector2 corner, Color color)
    {
        // The background goes first and is measured from the text, with Padding on both sides.
        painter.Fill(new Box(corner.X, corner.Y, painter.Measure(text, Style) + (2 * Padding), LineHeight), 0, backgroundColor);
        painter.Text(text, corner + new Vector2(Padding, LineHeight / 2f), Style, color);
    }

    /// <summary>How many of the first so many graphs are in a group.</summary>
    private int CountGroup(int group, int end)
    {
        var count = 0;
        for (var index = 0; index < end; index++)
        {
            count += graphs.GetAt(index).Value.Group == group ? 1 : 0;
        }

        return count;
    }
}
