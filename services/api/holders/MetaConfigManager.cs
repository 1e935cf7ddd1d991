using Orvane.Core;
using Zell.Clankers.Collections;
using Zell.Vantor;

namespace Zell.Clankers.Services;

/// <summary>The numbers of the game around the match. The getters may be called once it <see cref="IsReady"/>.</summary>
public sealed class MetaConfigManager
{
    private static readonly Log<MetaConfigManager> Log = new();

    private readonly IdentityManager identityManager;
    private readonly RequestCycle<ClankersConfigDto> config;

    public MetaConfigManager(IJsonRpc jsonRpc, VantorRunConfiguration configuration, IdentityManager identityManager)
    {
        this.identityManager = identityManager;
        var api = new ClankersConfigApiWrapper(jsonRpc, configuration);
        config = new(Log, "Error requesting configuration. Error: ", updateWaitSeconds: 300, retryWaitSeconds: 30, api.GetConfig);
    }

    public event Action? OnConfigUpdated
    {
        add => config.Updated += value;
        remove => config.Updated -= value;
    }

    public event Action? OnConfigRequestFailed
    {
        add => config.Failed += value;
        remove => config.Failed -= value;
    }

    private ClankersConfigDto Held => config.Reply!;

    public void Init() => config.RequestAfter(identityManager);

    public bool IsReady() => config.Reply is not null;

    /// <inheritdoc cref="RequestCycle{T}.RetryNow"/>
    public void RetryNow() => config.RetryNow();

    /// <summary>How many cogbits are in a full bag.</summary>
    public int GetCogbitsMaxCap() => Held.Tc;

    public int GetCogbitsNeededPerToyBox() => Held.Txb;

    /// <summary>What leads a vehicle from that level to the next; nothing for a level that there isn't.</summary>
    public ClankersConfigVehicleLevelDto? GetVehicleUpgradeConfig(ItemType itemType, int level) => Held.V
        .Where(vehicle => vehicle.Id == (int)itemType)
        .Select(vehicle => vehicle.L.Find(entry => entry.L == level))
        .FirstOrDefault(entry => entry is not null);

    public int GetVehicleMaxUpgradeLevel(ItemType itemType)
    {
        if (Held.V.Find(vehicle => vehicle.Id == (int)itemType) is { } vehicle)
        {
            return vehicle.L.Select(entry => entry.L).Append(1).Max();
        }

        Log.Warning($"Vehicle configuration not found! itemType: {itemType}");
        return 1;
    }
}
