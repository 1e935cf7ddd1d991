using Orvane.Core;
using Zell.Clankers.Collections;
using Zell.Vantor;

namespace Zell.Clankers.Services;

/// <summary>What the player has. The getters may be called once it <see cref="IsReady"/>.</summary>
public sealed class InventoryManager
{
    private static readonly Log<InventoryManager> Log = new();

    private readonly IdentityManager identityManager;
    private readonly RequestCycle<ClankersInventoryDto> inventory;

    public InventoryManager(IJsonRpc jsonRpc, VantorRunConfiguration configuration, IdentityManager identityManager)
    {
        this.identityManager = identityManager;
        var api = new ClankersInventoryApiWrapper(jsonRpc, configuration);
        inventory = new(Log, "Error requesting inventory. Error: ", updateWaitSeconds: 300, retryWaitSeconds: 30, api.GetInventory);
    }

    public event Action? OnInventoryUpdated
    {
        add => inventory.Updated += value;
        remove => inventory.Updated -= value;
    }

    public event Action? OnInventoryRequestFailed
    {
        add => inventory.Failed += value;
        remove => inventory.Failed -= value;
    }

    private ClankersInventoryDto Held => inventory.Reply!;

    public void Init() => inventory.RequestAfter(identityManager);

    public bool IsReady() => inventory.Reply is not null;

    /// <inheritdoc cref="RequestCycle{T}.RetryNow"/>
    public void RetryNow() => inventory.RetryNow();

    /// <summary>Asks at once, as something has changed.</summary>
    public void UpdateInventory() => inventory.Request();

    public ClankersCogbitDto GetCogbits() => Held.Tk;

    public int GetCoins() => Held.C;

    /// <summary>How many are still closed.</summary>
    public int GetToyBoxes() => Held.Tb;

    public List<ClankersVehicleDto> GetVehiclesData() => Held.V;

    public ClankersVehicleDto? GetVehicleData(ItemType itemType)
    {
        var vehicle = Held.V.Find(vehicle => vehicle.Id == (int)itemType);
        if (vehicle is null)
        {
            Log.Warning($"Vehicle not found. ItemType: {itemType}");
        }

        return vehicle;
    }
}
