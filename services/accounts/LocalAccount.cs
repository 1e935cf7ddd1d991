namespace Zell.Clankers.Accounts;

/// <summary>The account of a player without a backend, for what no call tells it: the end of a match on this machine.</summary>
public sealed class LocalAccount(IAccountStore? store, TimeProvider clock)
{
    /// <summary>The only player's number.</summary>
    public const long CoreUserId = 100000000;

    /// <summary>Pays for a match that was played to its end. With a backend nothing happens: it pays for its own matches.</summary>
    public void FinishMatch(MatchOutcome outcome) =>
        store?.Change(CoreUserId, account => AccountRules.FinishMatch(account, outcome, clock.GetUtcNow()));
}
