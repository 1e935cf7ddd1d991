namespace Zell.Engine.Content;

/// <summary>The work behind a load operation.</summary>
/// <param name="work">Does it, on the main thread.</param>
/// <param name="undo">Gives back what the work gave.</param>
/// <param name="download">Brings the files here that the work needs.</param>
internal sealed class ContentRequest(Func<object> work, Action<object> undo, Download? download = null)
{
    private bool hasRun;
    private bool isReleased;

    public object? Result { get; private set; }

    public Exception? Error { get; private set; }

    public bool IsReady => isReleased || download is null || download.IsDone;

    public float Progress => download?.Progress ?? 0;

    public void Run()
    {
        if (hasRun || isReleased)
        {
            return;
        }

        hasRun = true;
        try
        {
            download?.Wait();
            Result = work();
        }
        catch (Exception exception)
        {
            Error = exception;
        }
    }

    public void Release()
    {
        isReleased = true;
        if (Result is not null)
        {
            undo(Result);
            Result = null;
        }
    }
}
