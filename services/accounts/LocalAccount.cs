using Orvane.Core;
using Zell.Clankers.Services;
using Zell.Clankers.Simulation;
using Zell.Vantor;

namespace Zell.Clankers.Accounts;

/// <summary>The account of a player without a backend, for what only this machine can tell: how a match on it ended.</summary>
public sealed class LocalAccount(IJsonRpc jsonRpc, VantorRunConfiguration configuration) : JsonRpcApiBase(jsonRpc, configuration.ServerUrl)
{
    /// <summary>The only player's number.</summary>
    public const long CoreUserId = 100000000;

    internal const string FinishMatchMethod = "LocalAccount.finishMatch";

    private static readonly Log<LocalAccount> Log = new();

    /// <summary>
    /// Pays for a match that was played to its end; whatever is asked after this call knows of it. With a backend nothing happens: it
    /// pays for its own matches.
    /// </summary>
    public void FinishMatch(GamemodeResult result)
    {
        if (configuration.ServerUrl.Length == 0)
        {
            Invoke<VoidResult>(FinishMatchMethod, _ => { }, error => Log.Warning($"A match was not paid. Error: {error.Message}"), result);
        }
    }
}
