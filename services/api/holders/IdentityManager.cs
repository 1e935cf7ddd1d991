using Orvane.Core;
using Zell.Vantor;

namespace Zell.Clankers.Services;

/// <summary>Logs the player in, and knows who it is from then on.</summary>
public sealed class IdentityManager(IIdentity identity) : IDisposable
{
    public const string CommandDescription = "Log runtime identity";

    private const int MAX_RETRIES = 3;

    private static readonly Log<IdentityManager> Log = new();

    private NativeAllocationsHandler? handler;
    private long coreUserId;
    private int signInSource;
    private int numRetries;

    /// <summary>The login came to its end: also when nobody is logged in.</summary>
    public event Action? OnLoginCompleted;

    public bool IsDone { get; private set; }

    /// <summary>Whether the login failed because this machine can't keep or read the player's key, and not on the way to the backend.</summary>
    public bool HasFailedHere { get; private set; }

    public bool IsPlayerLoggedIn() => coreUserId != 0;

    /// <summary>The player's number; 0 for nobody.</summary>
    public long GetCoreUserId() => coreUserId;

    /// <summary>1 if a backend knows the player, 0 if only this machine does.</summary>
    public int GetSignInSource() => signInSource;

    /// <summary>Starts the login; <see cref="IsDone"/> tells of its end.</summary>
    public void LoginPlayer()
    {
        if (identity.AutomaticLogin(HandleSuccess, HandleError, out handler) is not Result.VANTOR_RESULT_OK and var result)
        {
            // Nobody will tell of further attempts.
            Log.Warning($"Error login user: {result}");
            Complete();
        }
    }

    public void LogRuntimeIdentity() => Log.Info($"CUID: {coreUserId} SIGNINSOURCE: {signInSource}");

    public void Dispose()
    {
        handler?.Dispose();
        handler = null;
    }

    private void HandleSuccess(VantorIdentityLoginSucceeded login)
    {
        (coreUserId, signInSource) = (login.core_user_id, login.sign_in_source);
        Log.Info($"Player connected: Coreuserid: {coreUserId} SignInSource: {signInSource}");
        Complete();
    }

    private void HandleError(VantorIdentityError error)
    {
        Log.Warning($"Error login user: {error}");
        HasFailedHere = error == VantorIdentityError.VANTOR_IDENTITY_ERROR_INTERNAL_ERROR;
        if (++numRetries >= MAX_RETRIES)
        {
            Complete();
        }
    }

    private void Complete()
    {
        IsDone = true;
        OnLoginCompleted?.Invoke();
    }
}
