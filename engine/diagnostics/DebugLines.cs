using System.Numerics;
using System.Runtime.InteropServices;
using Zell.Engine.Loop;
using Zell.Engine.Maths;

namespace Zell.Engine.Diagnostics;

/// <summary>A line for developers. One that isn't hidden shows through whatever stands before it.</summary>
public readonly record struct DebugLine(Vector3 From, Vector3 To, Color Color, bool IsHidden, double End);

/// <summary>Lines in the world that developers see. Where nobody draws, such as on a server, they are dropped at once.</summary>
public sealed class DebugLines(FrameTime time)
{
    private readonly List<DebugLine> lines = [];

    /// <summary>Whether somebody draws them; told by whoever does.</summary>
    public bool IsDrawn { get; set; }

    public ReadOnlySpan<DebugLine> Current => CollectionsMarshal.AsSpan(lines);

    /// <summary>Adds a line that stays for so many game seconds; 0 is this frame.</summary>
    public void Add(Vector3 from, Vector3 to, Color color, float duration = 0, bool isHidden = true)
    {
        if (IsDrawn)
        {
            lines.Add(new DebugLine(from, to, color, isHidden, time.Now + duration));
        }
    }

    internal void EndFrame()
    {
        if (lines.Count > 0)
        {
            var now = time.Now;
            lines.RemoveAll(line => line.End <= now);
        }
    }
}
