using System.Collections.Concurrent;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Tests.Desktop;

/// <summary>
/// One thread owns the window for the whole run, as graphics belong to the thread that opened them; tests hand it work and
/// wait. A test during which the driver reports a wrong call fails.
/// </summary>
public sealed class GraphicsThread : IDisposable
{
    private readonly BlockingCollection<Action> work = [];
    private readonly Thread thread;
    private DesktopWindow? window;
    private Exception? failure;

    public GraphicsThread()
    {
        thread = new Thread(Run) { IsBackground = true, Name = "graphics" };
        thread.Start();
    }

    public void Do(Action<DesktopWindow> test)
    {
        var done = new TaskCompletionSource();
        work.Add(() =>
        {
            try
            {
                Assert.Null(failure);
                var errors = window!.Graphics.ErrorCount;
                test(window);
                Assert.Equal(errors, window.Graphics.ErrorCount);
                done.SetResult();
            }
            catch (Exception exception)
            {
                done.SetException(exception);
            }
        });
        done.Task.GetAwaiter().GetResult();
    }

    public void Dispose()
    {
        work.CompleteAdding();
        thread.Join();
    }

    private void Run()
    {
        try
        {
            window = new DesktopWindow(new WindowSettings
            {
                Title = "Tests", Width = 320, Height = 180, VerticalSync = false, ReportGraphicsErrors = true,
            });
        }
        catch (Exception exception)
        {
            failure = exception;
        }

        foreach (var action in work.GetConsumingEnumerable())
        {
            action();
        }

        window?.Dispose();
    }
}

[CollectionDefinition(Name)]
public sealed class GraphicsTests : ICollectionFixture<GraphicsThread>
{
    public const string Name = "graphics";
}
