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
    private readonly Purchase purchase = new(productsManager, inventoryManager, waitingForServerView);

    public bool IsRunning => purchase.IsRunning;

    /// <param name="onBought">Lets the box open.</param>
    public void Begin(Action onBought)
    {
        var (boxes, coins) = (inventoryManager.GetToyBoxes(), inventoryManager.GetCoins());
        var parts = inventoryManager.GetVehiclesData().ToDictionary(vehicle => vehicle.Id, vehicle => vehicle.Up);
        purchase.Begin(productsManager.GetProducts(ClankersPlacements.OPEN_TOYBOX), new Purchase.Order(
            "Opening the toy box...",
            "The toy box stays closed. Please try again.",
            () => inventoryManager.GetToyBoxes() < boxes,
            () =>
            {
                view.SetToyBoxContents(FindNews(parts, coins));
                onBought();
            }));
    }

    public void Cancel() => purchase.Cancel();

    /// <summary>What there is more than before.</summary>
    private List<ToyBoxItem> FindNews(Dictionary<long, int> partsBefore, int coinsBefore)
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
}
