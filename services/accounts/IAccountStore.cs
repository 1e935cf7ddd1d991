namespace Zell.Clankers.Accounts;

/// <summary>Keeps accounts. What was kept survives the sudden end of the program.</summary>
public interface IAccountStore
{
    /// <summary>The account as it is now. Changes to what is returned are not kept.</summary>
    Account Read(long coreUserId);

    /// <summary>Changes an account wholly, or, if the change throws, not at all.</summary>
    /// <returns>The changed account.</returns>
    Account Change(long coreUserId, Action<Account> change);
}
