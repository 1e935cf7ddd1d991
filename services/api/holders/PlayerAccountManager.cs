using Orvane.Core;
using Zell.Clankers.Collections;
using Zell.Vantor;

namespace Zell.Clankers.Services;

/// <summary>The player's name and level. The getters may be called once it <see cref="IsReady"/>.</summary>
public sealed class PlayerAccountManager
{
    private const float NameRetryWaitSeconds = 5;
    private const float LongestNameWaitSeconds = 300;

    private static readonly Log<PlayerAccountManager> Log = new();

    private readonly IdentityManager identityManager;
    private readonly ClankersPlayerAccountApiWrapper api;
    private readonly RequestCycle<ClankersPlayerDto> account;
    private readonly Wait nameWait = new();
    private string? pendingName;
    private int timesNameRetry = 1;

    public PlayerAccountManager(
        IJsonRpc jsonRpc, VantorRunConfiguration configuration, IdentityManager identityManager, ILocalPersistenceManager localPersistence)
    {
        this.identityManager = identityManager;
        api = new ClankersPlayerAccountApiWrapper(jsonRpc, configuration);
        account = new(Log, "Error requesting player account. Error: ", updateWaitSeconds: 300, retryWaitSeconds: 5, api.GetPlayer);

        // First in the list, so that everybody else who hears of an answer finds the name in its place.
        account.Updated += () =>
        {
            if (pendingName is null && localPersistence.HasAccountName)
            {
                localPersistence.SetPlayerName(GetName());
            }
        };
        account.Updated += () => OnPlayerAccountUpdated?.Invoke();
    }

    public event Action? OnPlayerAccountUpdated;

    public event Action? OnPlayerAccountRequestFailed
    {
        add => account.Failed += value;
        remove => account.Failed -= value;
    }

    public event Action? OnPlayerNameSet;

    /// <summary>The backend refused the name, or can't be reached; in that case the name is sent again after a while.</summary>
    public event Action<ErrorResult>? OnPlayerNameSetFailed;

    public void Init() => account.RequestAfter(identityManager);

    public bool IsReady() => account.Reply is not null;

    /// <inheritdoc cref="RequestCycle{T}.RetryNow"/>
    public void RetryNow() => account.RetryNow();

    /// <summary>Asks at once, as something has changed.</summary>
    public void UpdatePlayerAccount() => account.Request();

    public string GetName() => account.Reply!.N ?? "";

    public int GetLevel() => account.Reply!.L;

    public int GetExperience() => account.Reply!.Xp;

    /// <summary>Gives the player another name. Until the backend has it, older answers don't bring the old one back.</summary>
    public void SetPlayerName(string name)
    {
        nameWait.Stop();
        pendingName = name;
        api.SetPlayerName(name, _ => HandleNameSet(name), error => HandleNameError(name, error));
    }

    private void HandleNameSet(string name)
    {
        if (name == pendingName)
        {
            pendingName = null;
            timesNameRetry = 1;
        }

        OnPlayerAccountUpdated?.Invoke();
        OnPlayerNameSet?.Invoke();
    }

    private void HandleNameError(string name, ErrorResult error)
    {
        Log.Warning($"OnSetPlayerNameError: {error.Message}");
        if (name == pendingName)
        {
            if (error.ErrorType is ErrorType.RPC_ERROR)
            {
                pendingName = null;
            }
            else
            {
                nameWait.Start(Math.Min(timesNameRetry++ * NameRetryWaitSeconds, LongestNameWaitSeconds), () => SetPlayerName(name));
            }
        }

        OnPlayerNameSetFailed?.Invoke(error);
    }
}
