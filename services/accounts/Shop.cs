using Zell.Clankers.Services;

namespace Zell.Clankers.Accounts;

/// <summary>What a player can buy, where, and for how much. Only what is offered is sold, whatever price an order names.</summary>
public static class Shop
{
    private const int PartsPerToyBox = 10;
    private const int CoinsPerToyBox = 50;

    public static ClankersProductDataDto Offer(Account account, ClankersPlacements placement) => new()
    {
        Placement = (int)placement,
        Products = placement switch
        {
            ClankersPlacements.GARAGE => [.. account.Vehicles.OrderBy(vehicle => vehicle.Key).SelectMany(vehicle => NextLevel(vehicle.Key, vehicle.Value))],
            ClankersPlacements.OPEN_TOYBOX => [ToyBox()],
            ClankersPlacements.END_MATCH => [],
            _ => throw new AccountException(AccountException.InvalidParameters, $"Nothing is sold at the placement {(int)placement}."),
        },
    };

    /// <summary>Sells the one product that the order names.</summary>
    /// <exception cref="AccountException">It isn't offered, or the player can't pay. The account is as it was.</exception>
    public static void Sell(Account account, ClankersProductDataDto? order, Random random)
    {
        if (order?.Products is not [{ } wanted])
        {
            throw new AccountException(AccountException.InvalidParameters, "An order names one product.");
        }

        var product = Offer(account, (ClankersPlacements)order.Placement).Products.Find(offered => IsSame(offered.Contents, wanted.Contents))
            ?? throw new AccountException(AccountException.Refused, "This is not offered.");
        if (product.Price.Exists(item => Held(account, item) < item.A))
        {
            throw new AccountException(AccountException.Refused, "The player can't pay for this.");
        }

        product.Price.ForEach(item => Add(account, item, -item.A, random));
        product.Contents.ForEach(item => Add(account, item, item.A, random));
    }

    private static IEnumerable<ClankersProductDto> NextLevel(long itemType, OwnedVehicle vehicle)
    {
        if (Items.All.Upgrades.ElementAtOrDefault(vehicle.Level - 1) is { } price)
        {
            yield return new ClankersProductDto
            {
                Contents = [new(ClankersProductItemType.VehicleLevel, vehicle.Level + 1, itemType)],
                Price = [new(ClankersProductItemType.Coins, price.Coins), new(ClankersProductItemType.UpgradeParts, price.Parts, itemType)],
            };
        }
    }

    /// <summary>Its parts have no vehicle yet: that is the surprise.</summary>
    private static ClankersProductDto ToyBox() => new()
    {
        Contents = [new(ClankersProductItemType.UpgradeParts, PartsPerToyBox), new(ClankersProductItemType.Coins, CoinsPerToyBox)],
        Price = [new(ClankersProductItemType.ToyBoxes, 1)],
    };

    private static int Held(Account account, ClankersProductItemDto item) => item.T switch
    {
        ClankersProductItemType.Coins => account.Coins,
        ClankersProductItemType.ToyBoxes => account.ToyBoxes,
        ClankersProductItemType.UpgradeParts => account.Vehicles[item.Id].Parts,
        _ => 0,
    };

    private static void Add(Account account, ClankersProductItemDto item, int amount, Random random)
    {
        switch (item.T)
        {
            case ClankersProductItemType.Coins:
                account.Coins += amount;
                break;
            case ClankersProductItemType.ToyBoxes:
                account.ToyBoxes += amount;
                break;
            case ClankersProductItemType.UpgradeParts:
                var vehicle = item.Id == 0 ? FindLucky(account, random) : account.Vehicles[item.Id];
                vehicle.Parts += amount;
                break;
            case ClankersProductItemType.VehicleLevel:
                account.Vehicles[item.Id].Level = amount;
                break;
        }
    }

    /// <summary>One that still needs parts, as long as there is any.</summary>
    private static OwnedVehicle FindLucky(Account account, Random random)
    {
        OwnedVehicle[] all = [.. account.Vehicles.Values];
        var needy = Array.FindAll(all, vehicle => vehicle.Parts < Items.All.Upgrades.Skip(vehicle.Level - 1).Sum(price => price.Parts));
        return random.GetItems(needy.Length > 0 ? needy : all, 1)[0];
    }

    private static bool IsSame(List<ClankersProductItemDto> offered, List<ClankersProductItemDto>? wanted) =>
        wanted is not null && offered.Count == wanted.Count
        && offered.Zip(wanted).All(pair => pair.Second is { } item && (item.T, item.Id, item.A) == (pair.First.T, pair.First.Id, pair.First.A));
}
