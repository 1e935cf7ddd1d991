namespace Orvane.Core;

/// <summary>
/// A result that comes later. It is settled once, with a value or an exception; continuations run once each, whether they were
/// added before or after. An exception thrown by a continuation rejects the promise that it returned and goes no further.
/// </summary>
public class Promise<T> : IPromise<T>, IPendingPromise
{
    private List<ResolveHandler>? resolveHandlers;
    private List<RejectHandler>? rejectHandlers;
    private T resolvedResult = default!;
    private Exception? rejectionException;
    private bool isFinished;

    public Promise()
    {
        Id = PromiseTracking.NextId();
        if (PromiseTracking.EnablePromiseTracking)
        {
            PromiseTracking.PendingPromises.Add(this);
        }
    }

    private Promise(PromiseState state, Exception? exception)
    {
        Id = PromiseTracking.NextId();
        State = state;
        rejectionException = exception;
    }

    /// <summary>Resolved with the default value.</summary>
    public static Promise<T> Resolved { get; } = new(PromiseState.Resolved, null);

    public static Promise<T> Rejected { get; } = new(PromiseState.Rejected, new RejectException(-1, "Pre-rejected error", null));

    public int Id { get; }

    public virtual string? Name { get; set; }

    public virtual PromiseState State { get; private set; }

    public override string ToString() => Name ?? base.ToString()!;

    public virtual Promise<T> WithName(string name)
    {
        Name = name;
        return this;
    }

    /// <summary>Settles the promise with a value; nothing if it is settled already.</summary>
    public virtual void Resolve(T value)
    {
        if (State != PromiseState.Pending)
        {
            return;
        }

        resolvedResult = value;
        var handlers = resolveHandlers;
        Settle(PromiseState.Resolved);
        for (var i = 0; i < handlers?.Count; i++)
        {
            Run(handlers[i], value);
        }
    }

    /// <summary>Settles the promise with an error; nothing if it is settled already.</summary>
    public virtual void Reject(Exception exception)
    {
        // A promise that nobody has gone on with yet may still find somebody who takes care.
        var isAwaited = rejectHandlers?.Count > 0;
        if (!IsRejectionHandled(exception) && isAwaited)
        {
            PromiseException.PropagateUnhandledException(this, exception);
        }
    }

    public IPromise<VoidResult> Then(Action<T>? onResolved) => Then(onResolved, null);

    /// <summary>
    /// Goes on with the value or the error. If <paramref name="onRejected"/> took the error, the returned promise stays pending.
    /// </summary>
    public virtual IPromise<VoidResult> Then(Action<T>? onResolved, Action<Exception>? onRejected) =>
        GoOn(onResolved, onRejected, resolveAfterError: false);

    public virtual IPromise<VoidResult> Catch(Action<Exception> onRejected)
    {
        var next = new Promise { Name = Name };
        AddHandlers(
            next,
            _ => next.Resolve(),
            (exception, _) =>
            {
                try
                {
                    onRejected(exception);
                }
                catch (Exception thrown)
                {
                    return next.IsRejectionHandled(thrown);
                }

                next.Resolve();
                return true;
            });
        return next;
    }

    public virtual void Finished(Action<T>? onResolved, Action<Exception>? onRejected)
    {
        var next = GoOn(onResolved, onRejected, resolveAfterError: true);
        next.Catch(exception => PromiseException.PropagateUnhandledException(next, exception));
        MarkFinished();
    }

    /// <summary>Rejects the promise and tells whether somebody took care of the error.</summary>
    internal bool IsRejectionHandled(Exception exception)
    {
        if (State != PromiseState.Pending)
        {
            return true;
        }

        rejectionException = exception;
        var handlers = rejectHandlers;
        Settle(PromiseState.Rejected);
        var handled = false;
        for (var i = 0; i < handlers?.Count; i++)
        {
            handled |= Run(handlers[i], exception, handled);
        }

        return handled;
    }

    private static void Run(ResolveHandler handler, T value)
    {
        try
        {
            handler.Callback(value);
        }
        catch (Exception exception)
        {
            handler.Dependent.Reject(exception);
        }
    }

    private static bool Run(RejectHandler handler, Exception rejection, bool alreadyHandled)
    {
        try
        {
            return handler.Callback(rejection, alreadyHandled);
        }
        catch (Exception exception)
        {
            handler.Dependent.Reject(exception);
            return false;
        }
    }

    private Promise GoOn(Action<T>? onResolved, Action<Exception>? onRejected, bool resolveAfterError)
    {
        var next = new Promise { Name = Name };
        AddHandlers(
            next,
            value =>
            {
                onResolved?.Invoke(value);
                next.Resolve();
            },
            (exception, alreadyHandled) =>
            {
                if (onRejected is null)
                {
                    return alreadyHandled || next.IsRejectionHandled(exception);
                }

                onRejected(exception);
                if (resolveAfterError)
                {
                    next.Resolve();
                }

                return true;
            });
        return next;
    }

    private void AddHandlers(Promise dependent, Action<T> onResolved, Func<Exception, bool, bool> onRejected)
    {
        var resolve = new ResolveHandler(onResolved, dependent);
        var reject = new RejectHandler(onRejected, dependent);
        switch (State)
        {
            case PromiseState.Resolved:
                Run(resolve, resolvedResult);
                break;
            case PromiseState.Rejected:
                Run(reject, rejectionException!, alreadyHandled: false);
                break;
            default:
                RefuseIfFinished();
                (resolveHandlers ??= []).Add(resolve);
                (rejectHandlers ??= []).Add(reject);
                break;
        }
    }

    private void RefuseIfFinished()
    {
        if (isFinished)
        {
            var refusal = new InvalidOperationException("Action handler cannot be added after the 'Finished' method is called.");
            PromiseException.PropagateUnhandledException(this, refusal);
            throw refusal;
        }
    }

    private void MarkFinished()
    {
        isFinished = true;
        for (var i = 0; i < rejectHandlers?.Count; i++)
        {
            (rejectHandlers[i].Dependent as Promise<T>)?.MarkFinished();
        }
    }

    private void Settle(PromiseState state)
    {
        State = state;
        resolveHandlers = null;
        rejectHandlers = null;
        if (PromiseTracking.EnablePromiseTracking)
        {
            PromiseTracking.PendingPromises.Remove(this);
        }
    }

    private readonly record struct ResolveHandler(Action<T> Callback, Promise Dependent);

    /// <summary>The callback gets the exception and whether somebody has handled it, and answers whether it is handled now.</summary>
    private readonly record struct RejectHandler(Func<Exception, bool, bool> Callback, Promise Dependent);
}

/// <summary>A promise without a value: it only tells when something is done.</summary>
public class Promise : Promise<VoidResult>
{
    public void Resolve() => Resolve(VoidResult.Empty);
}
