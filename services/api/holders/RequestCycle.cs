using System.Collections;
using Orvane.Core;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Services;

/// <summary>Asks the backend for something again and again, and keeps its last good answer.</summary>
/// <param name="log">Of the holder.</param>
/// <param name="warning">What the log says before the reason when it fails.</param>
/// <param name="updateWaitSeconds">From an answer to the next question.</param>
/// <param name="retryWaitSeconds">After a failure; after each further one so much longer, though never longer than after an answer.</param>
internal sealed class RequestCycle<T>(Log log, string warning, float updateWaitSeconds, float retryWaitSeconds, RequestCycle<T>.Call call)
    where T : class
{
    private readonly Wait wait = new();
    private int timesRetry = 1;
    private int lastRequest;
    private bool isWaitingToRetry;

    public delegate void Call(Action<T> onResponse, Action<ErrorResult> onError);

    public event Action? Updated;

    public event Action? Failed;

    /// <summary>None until the first answer.</summary>
    public T? Reply { get; private set; }

    /// <summary>Asks now, and from then on again and again.</summary>
    public void Request()
    {
        // What was asked before is of no interest any more: its answer may be older than what the player just did.
        var request = ++lastRequest;
        wait.Stop();
        isWaitingToRetry = false;
        call(
            reply =>
            {
                if (request == lastRequest)
                {
                    HandleReply(reply);
                }
            },
            error =>
            {
                if (request == lastRequest)
                {
                    HandleError(error);
                }
            });
    }

    /// <summary>Waits no longer after a failure, as the backend seems to be back.</summary>
    public void RetryNow()
    {
        if (isWaitingToRetry)
        {
            Request();
        }
    }

    /// <summary>Asks once the login has come to its end.</summary>
    public void RequestAfter(IdentityManager identity)
    {
        identity.OnLoginCompleted += Request;
        if (identity.IsPlayerLoggedIn())
        {
            Request();
        }
    }

    private void HandleReply(T reply)
    {
        Reply = reply;
        timesRetry = 1;
        wait.Start(updateWaitSeconds, Request);
        Updated?.Invoke();
    }

    private void HandleError(ErrorResult error)
    {
        log.Warning($"{warning}{error.Message}");
        isWaitingToRetry = true;
        wait.Start(Math.Min(timesRetry++ * retryWaitSeconds, updateWaitSeconds), Request);
        Failed?.Invoke();
    }
}
