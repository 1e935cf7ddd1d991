using System.Globalization;
using System.Numerics;
using Zell.Engine.Devices;
using Zell.Engine.Diagnostics;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Engine.Canvas;

/// <summary>
/// What developers watch while the game runs: lines of text at the upper left, and graphs at the right edge. Any object can be the
/// key of a line or a graph. <see cref="DebugGUIGraphAttribute"/> and <see cref="DebugGUIPrintAttribute"/> bring members here by a mark.
/// </summary>
public sealed partial class DebugGUI : Graphic
{
    private const double temporaryLogLifetime = 5;
    private const int LineHeight = 15;
    private const int Padding = 5;
    private const int GroupDistance = DebugGraph.Height + 3;
    private const string Separator = "-------------------";

    private static readonly TextStyle Style = new(12, FontWeight.SemiBold);

    [ThreadStatic]
    private static DebugGUI? instance;

    private readonly OrderedDictionary<object, string> persistentLogs = [];
    private readonly Queue<(string Text, double ExpiryTime)> transientLogs = [];
    private readonly OrderedDictionary<object, DebugGraph> graphs = [];
    private readonly List<AttributeKey> attributeKeys = [];
    private int linesDrawn;

    /// <summary>The overlay in front of everything else. It comes with its first use and goes with its scene.</summary>
    public static DebugGUI Instance => instance = instance.OrNull() ?? Create();

    public static bool LogsEnabled => instance is { displayLogs: true, drawInBuild: true };

    public static bool GraphsEnabled => instance is { displayGraphs: true, drawInBuild: true };

    /// <summary>Off hides everything.</summary>
    public bool drawInBuild { get; set; } = true;

    public bool displayGraphs { get; set; } = true;

    public bool displayLogs { get; set; } = true;

    public Color backgroundColor { get; set; } = Color.Black.WithAlpha(0.7f);

    /// <summary>Whether graphs stand still while a mouse button is held, so that a moment can be looked at.</summary>
    public bool FreezeOnClick { get; set; }

    private bool IsFrozen => FreezeOnClick && Runtime.Current.Devices.Mouse is var mouse
        && (mouse.IsHeld(MouseButton.Left) || mouse.IsHeld(MouseButton.Right));

    /// <summary>Sets the line of a key.</summary>
    public static void LogPersistent(object key, string message) => Instance.persistentLogs[key] = message;

    public static void RemovePersistent(object key) => instance.OrNull()?.persistentLogs.Remove(key);

    public static void ClearPersistent() => instance.OrNull()?.persistentLogs.Clear();

    /// <summary>Writes a line that goes after some seconds.</summary>
    public static void Log(object message) => Instance.transientLogs.Enqueue(
        (message.ToString() ?? "", Runtime.Current.Time.RealTimeSinceStart + temporaryLogLifetime));

    /// <summary>Says how the graph of a key looks. Graphs of one group share a box; auto-scale widens the range when it must.</summary>
    public static void SetGraphProperties(object key, string label, float min, float max, int group, Color color, bool autoScale)
    {
        var graph = GraphOf(key);
        (graph.Name, graph.Group, graph.Color, graph.AutoScale) = (label, Math.Max(0, group), color, autoScale);
        graph.SetMinMax(min, max);
    }

    /// <summary>Adds a value to the graph of a key.</summary>
    public static void Graph(object key, float value)
    {
        var graph = GraphOf(key);
        if (!Instance.IsFrozen)
        {
            graph.Push(value);
        }
    }

    public static void RemoveGraph(object key) => instance.OrNull()?.graphs.Remove(key);

    /// <summary>Forgets the values of a graph.</summary>
    public static void ClearGraph(object key) => instance.OrNull()?.graphs.GetValueOrDefault(key)?.Clear();

    /// <summary>Shows the marked members of a behaviour that has just woken up.</summary>
    internal static void Watch(Behaviour behaviour)
    {
        foreach (var member in AttributeKey.Of(behaviour.GetType()))
        {
            var key = new AttributeKey(behaviour, member);
            if (key.Graph is { } mark)
            {
                if (ToNumber(key.Value) is null)
                {
                    EngineLog.Error($"Cannot cast {behaviour.GetType().Name}.{key.Name} to float. This member will be ignored.");
                    continue;
                }

                SetGraphProperties(key, key.Name, mark.min, mark.max, mark.group, mark.color, mark.autoScale);
            }

            Instance.attributeKeys.Add(key);
        }
    }

    protected override void OnUpdate()
    {
        while (transientLogs.TryPeek(out var oldest) && oldest.ExpiryTime <= Runtime.Current.Time.RealTimeSinceStart)
        {
            transientLogs.Dequeue();
        }

        for (var i = attributeKeys.Count - 1; i >= 0; i--)
        {
            var key = attributeKeys[i];
            if (!key.Owner.IsAlive)
            {
                attributeKeys.RemoveAt(i);
                graphs.Remove(key);
            }
            else if (key.Owner.IsRunning && key.Graph is not null && ToNumber(key.Value) is { } value)
            {
                Graph(key, value);
            }
        }
    }

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        if (LogsEnabled)
        {
            PaintLogs(painter);
        }

        if (GraphsEnabled)
        {
            PaintGraphs(painter, box);
        }
    }

    private static float? ToNumber(object? value) => value is IConvertible number and not (string or char or bool or DateTime)
        ? number.ToSingle(CultureInfo.InvariantCulture)
        : null;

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
