using System.Collections.Concurrent;
using Zell.Engine.Diagnostics;

namespace Zell.Engine.Loop;

/// <summary>
/// The one door from other threads into the frame. What comes in runs at the start of the next frame, in its order; an
/// <c>await</c> begun on the engine's thread comes back through here. Once the engine has ended, nothing is let in.
/// </summary>
internal sealed class FrameQueue : SynchronizationContext
{
    private readonly ConcurrentQueue<(SendOrPostCallback Run, object? State)> waiting = [];
    private readonly int thread = Environment.CurrentManagedThreadId;
    private volatile bool isClosed;

    public override SynchronizationContext CreateCopy() => this;

    public override void Post(SendOrPostCallback d, object? state)
    {
        if (!isClosed)
        {
            waiting.Enqueue((d, state));
        }
    }

    public override void Send(SendOrPostCallback d, object? state)
    {
        if (Environment.CurrentManagedThreadId != thread)
        {
            throw new NotSupportedException("Nobody waits for the frame: post instead.");
        }

        d(state);
    }

    /// <summary>Runs what has come in by now; what that brings in waits for the next frame.</summary>
    public void Run()
    {
        for (var count = waiting.Count; count > 0 && waiting.TryDequeue(out var work); count--)
        {
            try
            {
                work.Run(work.State);
            }
            catch (Exception exception)
            {
                EngineLog.Uncaught("Work that came into the frame failed.", exception);
            }
        }
    }

    public void Close()
    {
        isClosed = true;
        waiting.Clear();
    }
}
