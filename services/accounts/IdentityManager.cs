namespace Zell.Clankers.Accounts;

/// <summary>Knows who plays.</summary>
public sealed class IdentityManager
{
    private const long LocalUserId = 100_000_000;

    /// <summary>The login has ended, perhaps without anybody.</summary>
    public event Action? OnLoginCompleted;

    /// <summary>0 while nobody is logged in.</summary>
    public long coreUserId { get; private set; }

    public bool IsDone { get; private set; }

    public void LoginPlayer()
    {
        coreUserId = LocalUserId;
        IsDone = true;
        OnLoginCompleted?.Invoke();
    }

    public bool IsPlayerLoggedIn() => coreUserId != 0;

    public long GetCoreUserId() => coreUserId;

    /// <summary>0 where there is no backend behind the login.</summary>
    public int GetSignInSource() => 0;
}
