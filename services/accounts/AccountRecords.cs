using Zell.Clankers.Services;

namespace Zell.Clankers.Accounts;

/// <summary>What clients are told of an account.</summary>
public static class AccountRecords
{
    /// <summary>The same for everybody.</summary>
    public static ClankersConfigDto Config { get; } = CreateConfig();

    public static ClankersPlayerDto PlayerOf(Account account) => new() { N = account.Name, L = account.Level, Xp = account.Experience };

    public static ClankersInventoryDto InventoryOf(Account account, DateTimeOffset now) => new()
    {
        Tk = new ClankersCogbitDto { A = account.Cogbits, Cm = account.CogbitsInBag, Rf = account.BagRefillsAt - now.ToUnixTimeSeconds() },
        C = account.Coins,
        Tb = account.ToyBoxes,
        V =
        [
            .. account.Vehicles.OrderBy(vehicle => vehicle.Key)
                .Select(vehicle => new ClankersVehicleDto { Id = vehicle.Key, L = vehicle.Value.Level, Up = vehicle.Value.Parts }),
        ],
    };

    private static ClankersConfigDto CreateConfig()
    {
        var levels = Items.All.Upgrades
            .Select((price, index) => new ClankersConfigVehicleLevelDto { L = index + 1, Up = price.Parts, C = price.Coins })
            .Append(new ClankersConfigVehicleLevelDto { L = Items.All.HighestLevel })
            .ToList();
        return new ClankersConfigDto
        {
            Tc = AccountRules.CogbitsInFullBag,
            Txb = AccountRules.CogbitsPerToyBox,
            V = [.. Items.All.Vehicles.Select(itemType => new ClankersConfigVehicleDto { Id = itemType, L = levels })],
        };
    }
}
