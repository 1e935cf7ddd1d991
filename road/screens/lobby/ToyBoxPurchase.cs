using Zell.Clankers.Collections;
using Zell.Clankers.Services;
using Zell.Clankers.Ui;

namespace Zell.Clankers.Road;

/// <summary>Opens one of the player's toy boxes at the till, and finds out what was in it.</summary>
internal sealed class ToyBoxPurchase(
    ProductsManager productsManager,
    InventoryManager inventoryManager,
    VehicleManager vehicleManager,
    WaitingForServerView waitingForServerView,
    LobbyView view)
{
    private Action? onBought;
    private Dictionary<long, int> partsBefore = [];
    private int coinsBefore;

    /// <param name="onBought">Hides the waiting view as soon as the box covers the screen in its place.</param>
    public void Begin(Action onBought)
    {
        if (this.onBought is not null)
        {
            return;
        }

        this.onBought = onBought;
        coinsBefore = inventoryManager.GetCoins();
        partsBefore = inventoryManager.GetVehiclesData().ToDictionary(vehicle => vehicle.Id, vehicle => vehicle.Up);
        productsManager.OnPurchaseSucceed += PurchaseSucceed;
        productsManager.OnPurchaseFailed += PurchaseFailed;
        waitingForServerView.SetMessage("Requesting toyBox...");
        waitingForServerView.SetVisible(true);
        productsManager.Purchase(productsManager.GetProducts(ClankersPlacements.OPEN_TOYBOX));
    }

    /// <summary>Hears of nothing any more.</summary>
    public void Cancel()
    {
        onBought = null;
        StopListening();
        inventoryManager.OnInventoryUpdated -= OnInventoryUpdated;
    }

    private void PurchaseSucceed()
    {
        StopListening();
        inventoryManager.OnInventoryUpdated += OnInventoryUpdated;
        inventoryManager.UpdateInventory();
        productsManager.UpdateProducts();
    }

    private void PurchaseFailed()
    {
        Cancel();
        waitingForServerView.SetError("Error requesting toybox!");
    }

    private void OnInventoryUpdated()
    {
        var done = onBought;
        Cancel();
        view.SetToyBoxContents(FindNews());
        done?.Invoke();
    }

    /// <summary>What there is more than before.</summary>
    private List<ToyBoxItem> FindNews()
    {
        var news = inventoryManager.GetVehiclesData()
            .Select(vehicle => (Vehicle: vehicleManager.GetVehicle((int)vehicle.Id), More: vehicle.Up - partsBefore.GetValueOrDefault(vehicle.Id)))
            .Where(part => part.More > 0 && part.Vehicle is not null)
            .Select(part => new ToyBoxItem(part.Vehicle!.VehicleId, part.Vehicle.rarity, part.More))
            .ToList();
        if (inventoryManager.GetCoins() > coinsBefore)
        {
            news.Add(new ToyBoxItem(VehicleId.None, VehicleRarity.Legendary, inventoryManager.GetCoins() - coinsBefore));
        }

        return news;
    }

    private void StopListening()
    {
        productsManager.OnPurchaseSucceed -= PurchaseSucceed;
        productsManager.OnPurchaseFailed -= PurchaseFailed;
    }
}
