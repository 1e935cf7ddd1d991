using Zell.Clankers.Simulation;

namespace Zell.Clankers.Accounts;

/// <summary>How accounts begin and what matches bring. The backend and a game without one keep to the same rules.</summary>
public static class AccountRules
{
    public const int ExperiencePerLevel = 100;

    public const int CogbitsInFullBag = 100;

    public const int CogbitsPerToyBox = 100;

    private const int SecondsPerBag = 2 * 60 * 60;

    private static readonly Dictionary<GamemodeResult, (int Coins, int Experience, int Cogbits)> Rewards = new()
    {
        [GamemodeResult.Win] = (30, 20, 20),
        [GamemodeResult.Draw] = (20, 15, 15),
        [GamemodeResult.Lose] = (10, 10, 10),
    };

    /// <summary>A new player. The name holds the player's number, by which the game sees that none was chosen.</summary>
    public static Account Create(long coreUserId, DateTimeOffset now)
    {
        var account = new Account { CoreUserId = coreUserId, Name = $"Player {coreUserId}", Coins = 100, ToyBoxes = 1 };
        Refresh(account, now);
        return account;
    }

    /// <summary>Does what time alone brings: a full bag, and vehicles that are new in the game.</summary>
    public static void Refresh(Account account, DateTimeOffset now)
    {
        // A clock that was set back must not keep the bag empty for days.
        var untilRefill = account.BagRefillsAt - now.ToUnixTimeSeconds();
        if (untilRefill is <= 0 or > SecondsPerBag)
        {
            account.CogbitsInBag = untilRefill <= 0 ? CogbitsInFullBag : account.CogbitsInBag;
            account.BagRefillsAt = now.ToUnixTimeSeconds() + SecondsPerBag;
        }

        foreach (var itemType in Items.All.Vehicles)
        {
            account.Vehicles.TryAdd(itemType, new OwnedVehicle());
        }
    }

    /// <exception cref="AccountException">It isn't a name as others may see it.</exception>
    public static void SetName(Account account, string? name)
    {
        var trimmed = name?.Trim() ?? "";
        account.Name = trimmed.Length > 0 && PlayerName.Clean(trimmed) == trimmed
            ? trimmed
            : throw new AccountException(AccountException.InvalidParameters, "A name has 1 to 31 letters that can be seen, and at most 62 bytes.");
    }

    /// <summary>Pays for a match that the player played to its end, and won, lost or drew.</summary>
    public static void FinishMatch(Account account, GamemodeResult result, DateTimeOffset now)
    {
        Refresh(account, now);
        var (coins, experience, cogbits) = Rewards[result];
        var won = Math.Min(cogbits, account.CogbitsInBag);
        account.Coins += coins;
        account.Experience += experience;
        account.CogbitsInBag -= won;
        account.ToyBoxes += (account.Cogbits + won) / CogbitsPerToyBox;
        account.Cogbits = (account.Cogbits + won) % CogbitsPerToyBox;
    }
}
