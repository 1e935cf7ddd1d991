namespace Orvane.Core;

public enum PromiseState
{
    Pending,
    Rejected,
    Resolved,
}

public interface IPromise
{
    PromiseState State { get; }
}

/// <summary>A result that comes later, as its receiver sees it.</summary>
public interface IPromise<out T> : IPromise
{
    /// <summary>Ends a chain. A rejection that nobody handled is told to <see cref="PromiseException.UnhandledException"/>.</summary>
    void Finished(Action<T>? onResolved, Action<Exception>? onRejected);

    /// <summary>Handles a rejection. The promise that it returns is resolved in either case.</summary>
    IPromise<VoidResult> Catch(Action<Exception> onRejected);

    /// <summary>Goes on with the value. The promise that it returns follows this one.</summary>
    IPromise<VoidResult> Then(Action<T>? onResolved);
}

/// <summary>A promise that may still fail.</summary>
public interface IPendingPromise
{
    void Reject(Exception exception);
}

/// <summary>The value of a promise that only tells when something is done.</summary>
public sealed class VoidResult
{
    public static readonly VoidResult Empty = new();

    private VoidResult()
    {
    }
}
