/*
 * Keeps the newest log lines while the menu is open and draws them in a box just above a given
 * edge. Open subscribes to the log and Close unsubscribes and empties the queue, so each opening
 * starts blank.
 */
using System.Numerics;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Diagnostics;

namespace Zell.Debugging;

/// <summary>The last lines of the log: there commands answer.</summary>
internal sealed class LogTail
{
    private const int MostLines = 6;
    private const int LongestLine = 150;
    private const float LineHeight = 26;

    private readonly Queue<string> lines = [];

    /// <summary>In units.</summary>
    internal float Height => lines.Count == 0 ? 0 : (lines.Count + 0.5f) * LineHeight;

    internal void Open() => EngineLog.WrittenOnThisThread += Add;

    internal void Close()
    {
        EngineLog.WrittenOnThisThread -= Add;
        lines.Clear();
    }

    /// <param name="gui">Where to.</param>
    /// <param name="bottom">Pixels from the upper edge of the screen.</param>
    /// <param name="unit">Pixels to a unit.</param>
    internal void Draw(ImmediateGui gui, float bottom, float unit)
    {
        if (lines.Count == 0)
        {
            return;
        }

        // Height is in units and bottom in pixels: six lines make 6.5 * 26 = 169 units, or 253.5
        // pixels at 1.5.
        gui.MoveTo(new Vector2(8, bottom - (Height * unit)), unit);
        gui.BeginBox();
        foreach (var line in lines)
        {
            gui.Label(line);
        }

        gui.End();
    }

    private void Add(LogEntry entry)
    {
        var text = entry.Exception is { } exception ? $"{entry.Message} {exception.Message}" : entry.Message;
        foreach (var line in text.Split('\n', StringSplitOptions.RemoveEmptyEntries))
        {
            lines.Enqueue(line.Length > LongestLine ? line[..LongestLine] + "..." : line);
        }

        // Trimmed after the whole entry is in, so one of ten lines leaves its last six.
        while (lines.Count > MostLines)
        {
            lines.Dequeue();
        }
    }
}
