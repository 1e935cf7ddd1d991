using Zell.Engine.Loop;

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

    public Runtime()
    {
        outer = current;
        current = this;
        CreateServices();
    }

    /// <summary>The engine of this thread.</summary>
    public static Runtime Current => current ?? throw new InvalidOperationException("No engine runs on this thread.");

    public static bool IsRunning => current is not null;

    /// <summary>Raised when the engine ends, while everything still stands: the last chance to say goodbye.</summary>
    public event Action? Ending;

    public FrameTime Time { get; } = new();

    public FrameLoop Loop { get; } = new();

    /// <summary>Runs one frame that lasts the given time in seconds.</summary>
    public void RunFrame(float deltaTime)
    {
        Time.Advance(deltaTime);
        Loop.Run();
        EndFrame();
    }

    public void Dispose()
    {
        Ending?.Invoke();
        DisposeServices();
        current = outer;
    }

    partial void CreateServices();

    partial void EndFrame();

    partial void DisposeServices();
}
