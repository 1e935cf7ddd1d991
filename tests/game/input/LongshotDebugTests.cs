/*
 * Opens the rail's debug menus in the real touch layout and checks what they draw. A callback in
 * the render phase paints the canvases into a recording painter on each frame, while the engine
 * log is collected so that errors can be ruled out at the end.
 */
using System.Numerics;
using Zell.Clankers.Input;
using Zell.Clankers.Tests.Canvas;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Loop;

namespace Zell.Clankers.Tests.Input;

public sealed class LongshotDebugTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly RecordingPainter painter = new();
    private readonly List<LogEntry> log = [];

    public LongshotDebugTests() => EngineLog.WrittenOnThisThread += log.Add;

    public void Dispose()
    {
        // Both uses of log.Add make equal delegates, same list and same method, so this removes
        // the handler added in the constructor.
        EngineLog.WrittenOnThisThread -= log.Add;
        runtime.Dispose();
    }

    [Fact]
    public void DevelopersSeeWhyTheRailMovesAndTuneIt()
    {
        var layout = runtime.Content.Instantiate("objects/controls/touch").Now().Transform.Find("Controls/PullDown/Area")!.Owner;
        layout.SetActive(true);
        var menu = layout.GetRequired<LongshotDebugAndTweak>();
        menu.Enabled = true;
        runtime.Loop.Append(FramePhase.Render, null, () => runtime.Canvases.Paint(painter));
        // Logs 40 lines, more than the menu shows: 28 are expected in the painted frame.
        for (var drag = 0; drag < 40; drag++)
        {
            menu.Log($"drag {drag}");
        }

        // The titles of the two menus lie side by side at the top.
        Click(new Vector2(640, 700));
        Click(new Vector2(950, 700));
        // Each click paints three frames, so earlier calls must go before the lines of a single
        // frame can be counted.
        painter.Calls.Clear();
        runtime.RunFrame(0);
        Assert.Equal(28, painter.Calls.Count(call => call.StartsWith("text drag ")));
        Assert.Contains("text Min Vertical Drag 2.00 14.0", painter.Calls);
        Assert.DoesNotContain(log, entry => entry.Level == LogLevel.Error);
    }

    private void Click(Vector2 pixel)
    {
        // Begin and end get a frame each, so the press is seen before the release.
        runtime.RunFrame(0);
        runtime.Devices.Touches.Begin(1, pixel);
        runtime.RunFrame(0);
        runtime.Devices.Touches.End(1, pixel);
        runtime.RunFrame(0);
    }
}
