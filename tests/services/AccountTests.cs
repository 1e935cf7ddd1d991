using Zell.Clankers.Accounts;
using Zell.Clankers.Collections;
using Zell.Clankers.Services;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Storage;

namespace Zell.Clankers.Tests.Services;

public sealed class AccountTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly PlayerServices player;

    public AccountTests() => player = new PlayerServices(runtime);

    public void Dispose()
    {
        player.Dispose();
        runtime.Dispose();
    }

    [Fact]
    public void ANewPlayerCanStart()
    {
        Assert.Equal((100, 1), (player.Inventory.GetCoins(), player.Inventory.GetToyBoxes()));
        Assert.All(Enum.GetValues<ItemType>(), vehicle => Assert.Equal(1, player.Inventory.GetVehicleData(vehicle)?.L));
        Assert.Equal(5, player.Config.GetVehicleMaxUpgradeLevel(ItemType.Scout));
        Assert.Contains($"{player.Identity.GetCoreUserId()}", player.Account.GetName());
        Assert.False(player.Settings.GetSettingValue(ApplicationSettings.UnderMaintenance, true));
    }

    [Fact]
    public void PartsFromToyBoxesAndCoinsFromMatchesBuyTheNextLevel()
    {
        for (var match = 0; match < 12; match++)
        {
            player.Local.FinishMatch(GamemodeResult.Win);
        }

        // The bag held as many cogbits as a second box takes, and no more.
        Refresh();
        Assert.Equal((0, 0, 460, 2), (player.Inventory.GetCogbits().A, player.Inventory.GetCogbits().Cm, player.Inventory.GetCoins(), player.Inventory.GetToyBoxes()));

        Assert.True(Buy(player.Products.GetProducts(ClankersPlacements.OPEN_TOYBOX)!.Products[0], ClankersPlacements.OPEN_TOYBOX));
        var lucky = Assert.Single(player.Inventory.GetVehiclesData(), vehicle => vehicle.Up > 0);
        Assert.Equal((10, 510, 1), (lucky.Up, player.Inventory.GetCoins(), player.Inventory.GetToyBoxes()));

        var next = player.Products.GetProducts(ClankersPlacements.GARAGE)!.Products.Single(product => product.Contents[0].Id == lucky.Id);
        Assert.True(Buy(next, ClankersPlacements.GARAGE));
        Assert.False(Buy(next, ClankersPlacements.GARAGE), "The same level is sold once.");
        lucky = player.Inventory.GetVehicleData((ItemType)lucky.Id)!;
        Assert.Equal((2, 5, 410), (lucky.L, lucky.Up, player.Inventory.GetCoins()));

        Assert.True(Buy(player.Products.GetProducts(ClankersPlacements.OPEN_TOYBOX)!.Products[0], ClankersPlacements.OPEN_TOYBOX));
        Assert.False(Buy(player.Products.GetProducts(ClankersPlacements.OPEN_TOYBOX)!.Products[0], ClankersPlacements.OPEN_TOYBOX));
    }

    [Fact]
    public void EveryToyBoxHoldsPartsThatAreNeeded()
    {
        // Eight boxes hold what a vehicle takes to its last level.
        var account = AccountRules.Create(7, DateTimeOffset.UnixEpoch);
        account.ToyBoxes = 8 * account.Vehicles.Count;
        var random = new Random(1);
        for (var box = account.ToyBoxes; box > 0; box--)
        {
            Shop.Sell(account, Shop.Offer(account, ClankersPlacements.OPEN_TOYBOX), random);
        }

        Assert.All(account.Vehicles.Values, vehicle => Assert.Equal(80, vehicle.Parts));
    }

    [Fact]
    public void WhatIsNotOfferedIsNotSold()
    {
        var free = new ClankersProductDto { Contents = [new(ClankersProductItemType.Coins, 1000)] };
        Assert.False(Buy(free, ClankersPlacements.GARAGE));
        var cheap = player.Products.GetProducts(ClankersPlacements.GARAGE)!.Products[0];
        cheap.Price.Clear();
        Assert.False(Buy(cheap, ClankersPlacements.GARAGE));
        Assert.Equal(100, player.Inventory.GetCoins());
    }

    [Fact]
    public void AnAccountOutlastsTheProgram()
    {
        using var folder = DataFolder.Temporary();
        new AccountFile(folder, "account.json", TimeProvider.System).Change(7, account => AccountRules.SetName(account, " Ann "));
        var again = new AccountFile(folder, "account.json", TimeProvider.System);
        Assert.Throws<AccountException>(() => again.Change(7, account =>
        {
            account.Coins = 0;
            AccountRules.SetName(account, "two\nlines");
        }));
        Assert.Equal(("Ann", 100), (again.Read(7).Name, again.Read(7).Coins));

        // The game may run twice.
        var other = new AccountFile(folder, "account.json", TimeProvider.System);
        other.Change(7, account => account.Coins += 30);
        Assert.Equal(130, again.Read(7).Coins);

    }

    [Theory]
    [InlineData("{ broken")]
    [InlineData("""{ "Coins": 5, "Vehicles": null }""")]
    [InlineData("""{ "Coins": 5, "Vehicles": { "1": null } }""")]
    public void ADamagedAccountStartsAnewAndIsKept(string text)
    {
        using var folder = DataFolder.Temporary();
        folder.Write("account.json", text);
        Assert.Equal(100, new AccountFile(folder, "account.json", TimeProvider.System).Read(7).Coins);
        Assert.Equal(text, folder.ReadText("account.json.unreadable"));
    }

    [Fact]
    public void WhoCannotSavePlaysOn()
    {
        using var folder = DataFolder.Temporary();
        Directory.CreateDirectory(folder.PathOf("account.json"));
        var account = new AccountFile(folder, "account.json", TimeProvider.System);
        account.Change(7, changed => changed.Coins = 5);
        Assert.Equal(5, account.Read(7).Coins);

        Directory.Delete(folder.PathOf("account.json"));
        account.SaveWhatIsLeft();
        Assert.Equal(5, new AccountFile(folder, "account.json", TimeProvider.System).Read(7).Coins);
        account.Change(7, changed => changed.Coins += 3);
        Assert.Equal(8, new AccountFile(folder, "account.json", TimeProvider.System).Read(7).Coins);

        // Also who never could.
        using var otherEngine = new Runtime();
        Directory.CreateDirectory(otherEngine.DataFolder.PathOf("nonSynced/install.json"));
        using var newcomer = new PlayerServices(otherEngine);
        Assert.True(newcomer.Identity.IsPlayerLoggedIn());
    }

    private bool Buy(ClankersProductDto product, ClankersPlacements placement)
    {
        bool? isSold = null;
        void Succeed() => isSold = true;
        void Fail() => isSold = false;
        player.Products.OnPurchaseSucceed += Succeed;
        player.Products.OnPurchaseFailed += Fail;
        player.Products.Purchase(new ClankersProductDataDto { Placement = (int)placement, Products = [product] });
        player.RunUntil(() => isSold is not null);
        player.Products.OnPurchaseSucceed -= Succeed;
        player.Products.OnPurchaseFailed -= Fail;
        Refresh();
        return isSold!.Value;
    }

    private void Refresh()
    {
        var isHere = false;
        void Note() => isHere = true;
        player.Inventory.OnInventoryUpdated += Note;
        player.Inventory.UpdateInventory();
        player.RunUntil(() => isHere);
        player.Inventory.OnInventoryUpdated -= Note;
    }
}
