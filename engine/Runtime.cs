using Zell.Engine.Diagnostics;
using Zell.Engine.Loop;
using Zell.Engine.Scenes;

namespace Zell.Engine;

/// <summary>
/// The running engine: everything that exists once for a program. It belongs to the thread that made it, so that each test
/// has an engine of its own: <c>using var runtime = new Runtime(); runtime.RunFrame(1 / 60f);</c>
/// </summary>
public sealed partial class Runtime : IDisposable
{
    [ThreadStatic]
    private static Runtime? current;

    private readonly Runtime? outer;
    private readonly SynchronizationContext? outerContext = SynchronizationContext.Current;
    private readonly FrameQueue queue = new();
    private readonly Lock ending = new();
    private int? exitCode;
    private bool isOver;

    /// <param name="clock">Tells the real time; for tests, which then pass or fail alike on a busy machine.</param>
    public Runtime(TimeProvider? clock = null)
    {
        Time = new FrameTime(clock ?? TimeProvider.System);
        outer = current;
        current = this;
        SynchronizationContext.SetSynchronizationContext(queue);
        Loop.Append(FramePhase.Initialisation, typeof(FrameQueue), queue.Run);
        CreateServices();
    }

    /// <summary>The engine of this thread.</summary>
    public static Runtime Current => current ?? throw new InvalidOperationException("No engine runs on this thread.");

    public static bool IsRunning => current is not null;

    /// <summary>Raised when the engine ends, while everything still stands: the last chance to say goodbye.</summary>
    public event Action? Ending;

    public FrameTime Time { get; }

    public FrameLoop Loop { get; } = new();

    /// <summary>With what the program should end, once somebody has asked for its end. Whoever runs the frames looks at it.</summary>
    public int? ExitCode
    {
        get
        {
            lock (ending)
            {
                return exitCode;
            }
        }
    }

    /// <summary>Runs something at the start of the next frame. Any thread may ask; after the engine's end it is dropped.</summary>
    public void Post(Action work) => queue.Post(static work => ((Action)work!)(), work);

    /// <summary>Runs something at the start of the next frame, unless the object that it is for has gone by then.</summary>
    public void Post(SceneObject receiver, Action work) => Post(() =>
    {
        if (receiver.IsAlive)
        {
            work();
        }
    });

    /// <summary>Ends the program in order after this frame. Any thread may ask; the first failure decides the exit code.</summary>
    public void End(int code = 0)
    {
        lock (ending)
        {
            exitCode = exitCode is null or 0 ? code : exitCode;
        }
    }

    /// <summary>Runs one frame that lasts the given time in seconds.</summary>
    public void RunFrame(float deltaTime)
    {
        // Whoever runs the frames may have a context of its own; an await begun in the frame comes back into it all the same.
        var context = SynchronizationContext.Current;
        SynchronizationContext.SetSynchronizationContext(queue);
        Time.Advance(deltaTime);
        Loop.Run();
        EndFrame();
        SynchronizationContext.SetSynchronizationContext(context);
    }

    public void Dispose()
    {
        if (isOver)
        {
            return;
        }

        isOver = true;
        foreach (var goodbye in Delegate.EnumerateInvocationList(Ending))
        {
            try
            {
                goodbye();
            }
            catch (Exception exception)
            {
                EngineLog.Uncaught("Somebody failed at the engine's end.", exception);
            }
        }

        queue.Close();
        DisposeServices();
        SynchronizationContext.SetSynchronizationContext(outerContext);
        current = outer;
    }

    partial void CreateServices();

    partial void EndFrame();

    partial void DisposeServices();
}
