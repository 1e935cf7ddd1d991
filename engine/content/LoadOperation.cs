using System.Diagnostics.CodeAnalysis;
using System.Runtime.ExceptionServices;
using Zell.Engine.Scenes;

namespace Zell.Engine.Content;

public enum LoadStatus
{
    None,
    Succeeded,
    Failed,
}

/// <summary>A load that runs or has run. A step routine may yield it to wait for its end.</summary>
public abstract class LoadOperation : IWait
{
    /// <summary>False once the operation was released, and for one that never asked for anything.</summary>
    public bool IsValid { get; private protected set; }

    public bool IsDone => Status != LoadStatus.None;

    public LoadStatus Status { get; private protected set; }

    /// <summary>Why it failed.</summary>
    public Exception? Error { get; private protected set; }

    /// <summary>How much of the work is done, from 0 to 1.</summary>
    public float Progress => IsDone ? 1 : Request?.Progress ?? 0;

    bool IWait.KeepWaiting => IsValid && !IsDone;

    private protected ContentRequest? Request { get; init; }

    /// <summary>
    /// Gives back what was loaded; it goes when nobody holds it any more. A scene is unloaded, an instance destroyed. Of a load
    /// that still runs nothing stays, and nobody is told of its end.
    /// </summary>
    public void Release()
    {
        if (IsValid)
        {
            IsValid = false;
            Request?.Release();
        }
    }

    internal abstract void Finish();
}

/// <inheritdoc/>
public sealed class LoadOperation<T> : LoadOperation
{
    private Action<LoadOperation<T>>? completed;

    internal LoadOperation(ContentRequest request)
    {
        Request = request;
        IsValid = true;
    }

    private LoadOperation()
    {
    }

    /// <summary>
    /// Called on the main thread, at the start of a frame; also for those who subscribe after the end. Never after a release.
    /// </summary>
    public event Action<LoadOperation<T>>? Completed
    {
        add
        {
            if (IsValid)
            {
                completed += value;
                if (IsDone)
                {
                    Runtime.Current.Content.TellLater(this);
                }
            }
        }

        remove => completed -= value;
    }

    /// <summary>An operation that asks for nothing.</summary>
    public static LoadOperation<T> None { get; } = new();

    /// <summary>What was loaded; nothing before the end and after a failure.</summary>
    public T? Result { get; private set; }

    /// <summary>An operation that is done already, for what needs no loading.</summary>
    public static LoadOperation<T> Done(T result) => new() { IsValid = true, Status = LoadStatus.Succeeded, Result = result };

    /// <summary>Loads now instead of at the start of the next frame.</summary>
    /// <exception cref="ContentException">The load failed.</exception>
    [return: NotNull]
    public T Now()
    {
        if (!IsDone && Request is not null)
        {
            Request.Run();
            Take();
        }

        if (Error is not null)
        {
            ExceptionDispatchInfo.Throw(Error);
        }

        return Result ?? throw new InvalidOperationException("The operation asked for nothing.");
    }

    internal override void Finish()
    {
        if (!IsDone)
        {
            Take();
        }

        var told = completed;
        completed = null;
        if (IsValid)
        {
            told?.Invoke(this);
        }
    }

    private void Take()
    {
        Error = Request!.Error;
        Status = Error is null ? LoadStatus.Succeeded : LoadStatus.Failed;
        Result = Error is null ? (T)Request.Result! : default;
    }
}
