/*
 * Covers how promises settle, pass on values and errors, and report errors that nobody handles.
 * Continuations note their calls in a list, and the tests compare it with the expected order
 * without waiting, as they run within Resolve, Reject or Then itself. Unhandled errors arrive
 * through a static event, so each test listens from its constructor until Dispose and notes just
 * the exceptions held in ours.
 */
using Orvane.Core;

namespace Zell.Clankers.Tests.Core;

public sealed class PromiseTests : IDisposable
{
    private readonly List<string> calls = [];
    private readonly HashSet<Exception> ours = [];

    public PromiseTests() => PromiseException.UnhandledException += NoteUnhandled;

    /// <summary>
    /// A static event would otherwise keep this object alive and go on calling it.
    /// </summary>
    public void Dispose() => PromiseException.UnhandledException -= NoteUnhandled;

    [Fact]
    public void ItIsSettledOnceAndContinuationsRunOnce()
    {
        var promise = new Promise<int>();
        promise.Then(value => calls.Add($"early {value}"));
        promise.Resolve(3);
        // The promise is settled by now, so neither this value nor the rejection below may reach a
        // continuation.
        promise.Resolve(4);
        promise.Reject(Error("late"));
        promise.Then(value => calls.Add($"late {value}")).Then(_ => calls.Add("chained"));
        Assert.Equal(["early 3", "late 3", "chained"], calls);
        Assert.Equal(PromiseState.Resolved, promise.State);
    }

    [Fact]
    public void AnErrorThatNobodyHandlesIsToldOnce()
    {
        var promise = new Promise<int>();
        // Neither continuation handles errors: both are skipped, and the error passes through two
        // promises but is reported once, at the end of the chain.
        promise.Then(_ => calls.Add("then")).Finished(_ => calls.Add("finished"), null);
        promise.Reject(Error("lost"));
        Assert.Equal(["unhandled lost"], calls);
    }

    [Fact]
    public void AHandledErrorGoesNoFurther()
    {
        var promise = new Promise<int>();
        promise.Catch(error => calls.Add($"catch {error.Message}")).Then(_ => calls.Add("goes on"));
        // This second branch has no handler, yet no report is expected, because the Catch on the
        // same promise has dealt with the error.
        promise.Finished(null, null);
        promise.Reject(Error("known"));
        Assert.Equal(["catch known", "goes on"], calls);
    }

    [Fact]
    public void APromiseStaysOpenBehindAHandlerOfThen()
    {
        var promise = new Promise<int>();
        // The handler takes the error, but unlike Catch it does not let the chain go on: next is
        // neither resolved nor rejected.
        var next = promise.Then(null, error => calls.Add(error.Message));
        promise.Reject(Error("taken"));
        Assert.Equal(["taken"], calls);
        Assert.Equal(PromiseState.Pending, next.State);
    }

    [Fact]
    public void WhatAContinuationThrowsRejectsTheNextPromise()
    {
        var promise = new Promise<int>();
        // "first" goes to Catch, whose own exception replaces it and reaches the end of the chain
        // unhandled.
        promise.Then(_ => throw Error("first")).Catch(error => throw Error($"second after {error.Message}")).Finished(null, null);
        promise.Resolve(1);
        Assert.Equal(["unhandled second after first"], calls);
    }

    [Fact]
    public void NothingCanFollowTheEndOfAChain()
    {
        var promise = new Promise<int>();
        promise.Finished(value => calls.Add($"end {value}"), null);
        // The exception is added to ours so that a report of it as unhandled would show up in
        // calls.
        ours.Add(Assert.Throws<InvalidOperationException>(() => promise.Then(_ => calls.Add("too late"))));
        promise.Resolve(1);
        Assert.Equal(["end 1"], calls);
    }

    [Fact]
    public void RejectionsSayWhatTheServiceSaid()
    {
        Assert.Equal("Error 404: ; data: null", new RejectException(404, null, null).Message);
        Assert.Equal("Error 7: full; data: 12", new RejectException(7, "full", 12).Message);
        Assert.Equal("Error -1: Pre-rejected error; data: null", CatchMessage(Promise<int>.Rejected));
    }

    [Fact]
    public void PendingPromisesCanBeWatched()
    {
        // Tracking is a static switch, turned on before the promise is made and off again at the
        // end.
        PromiseTracking.EnablePromiseTracking = true;
        var promise = new Promise().WithName("login");
        Assert.Equal(["login"], PromiseTracking.PendingPromises.Select(pending => pending.ToString()));
        promise.Resolve(VoidResult.Empty);
        Assert.Empty(PromiseTracking.PendingPromises);
        PromiseTracking.EnablePromiseTracking = false;
    }

    private static string? CatchMessage(IPromise<int> promise)
    {
        string? message = null;
        // The promise is already rejected, so Catch runs its handler before it returns and message
        // is set in time.
        promise.Catch(error => message = error.Message);
        return message;
    }

    private PromiseException Error(string message)
    {
        // Errors have to be made here, since NoteUnhandled passes over those missing from ours.
        var error = new PromiseException(message);
        ours.Add(error);
        return error;
    }

    /// <summary>Other tests run at the same time.</summary>
    private void NoteUnhandled(object? sender, ExceptionEventArgs arguments)
    {
        if (ours.Contains(arguments.Exception))
        {
            calls.Add($"unhandled {arguments.Exception.Message}");
        }
    }
}
