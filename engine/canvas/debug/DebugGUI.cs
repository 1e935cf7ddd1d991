using System.Numerics;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Engine.Canvas;

/// <summary>
/// What developers watch while the game runs: lines of text at the upper left, and graphs at the right edge. Any object can be the
/// key of a line or a graph.
/// </summary>
public sealed class DebugGUI : Graphic
{
    private const int LineHeight = 15;
    private const int Padding = 5;
    private const int GroupDistance = DebugGraph.Height + 3;

    private static readonly TextStyle Style = new(12, FontWeight.SemiBold);
    private static readonly Color Background = Color.Black.WithAlpha(0.7f);

    [ThreadStatic]
    private static DebugGUI? instance;

    private readonly OrderedDictionary<object, string> persistentLogs = [];
    private readonly OrderedDictionary<object, DebugGraph> graphs = [];

    /// <summary>The overlay in front of everything else. It comes with its first use and goes with its scene.</summary>
    public static DebugGUI Instance => instance = instance.OrNull() ?? Create();

    /// <summary>Sets the line of a key.</summary>
    public static void LogPersistent(object key, string message) => Instance.persistentLogs[key] = message;

    public static void RemovePersistent(object key) => instance.OrNull()?.persistentLogs.Remove(key);

    /// <summary>Says how the graph of a key looks. Graphs of one group share a box; auto-scale widens the range when it must.</summary>
    public static void SetGraphProperties(object key, string label, float min, float max, int group, Color color, bool autoScale)
    {
        var graph = GraphOf(key);
        (graph.Name, graph.Group, graph.Color, graph.AutoScale) = (label, Math.Max(0, group), color, autoScale);
        graph.SetMinMax(min, max);
    }

    /// <summary>Adds a value to the graph of a key.</summary>
    public static void Graph(object key, float value) => GraphOf(key).Push(value);

    public static void RemoveGraph(object key) => instance.OrNull()?.graphs.Remove(key);

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        for (var line = 0; line < persistentLogs.Count; line++)
        {
            PaintLine(painter, persistentLogs.GetAt(line).Value, new Vector2(0, line * LineHeight), Color.White);
        }

        for (var index = 0; index < graphs.Count; index++)
        {
            var graph = graphs.GetAt(index).Value;
            var before = CountGroup(graph.Group, index);
            var area = new Box(box.Right - DebugGraph.Width, graph.Group * GroupDistance, DebugGraph.Width, DebugGraph.Height);
            if (before == 0)
            {
                painter.Fill(area, 0, Background);
            }

            graph.Paint(painter, area);
            var width = painter.Measure(graph.Label, Style) + (2 * Padding);
            PaintLine(painter, graph.Label, new Vector2(area.X - width, area.Y + (before * LineHeight)), graph.Color);
        }
    }

    private static void PaintLine(ICanvasPainter painter, string text, Vector2 corner, Color color)
    {
        painter.Fill(new Box(corner.X, corner.Y, painter.Measure(text, Style) + (2 * Padding), LineHeight), 0, Background);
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

    private static DebugGUI Create()
    {
        var canvas = CanvasRoot.Create(nameof(DebugGUI));
        canvas.Order = int.MaxValue;
        return canvas.Owner.Add<DebugGUI>();
    }

    private static DebugGraph GraphOf(object key)
    {
        var graphs = Instance.graphs;
        if (!graphs.TryGetValue(key, out var graph))
        {
            graphs.Add(key, graph = new DebugGraph());
        }

        return graph;
    }
}
