using Zell.Clankers.Collections;
using Zell.Clankers.Services;

namespace Zell.Clankers.Road;

/// <summary>The next level of a vehicle.</summary>
/// <param name="Level">The present one.</param>
/// <param name="MaximumLevel">There is none beyond it.</param>
/// <param name="Parts">What the player has of what it takes.</param>
/// <param name="PartsNeeded">What it takes.</param>
/// <param name="Price">In coins.</param>
internal sealed record UpgradeOffer(int Level, int MaximumLevel, int Parts, int PartsNeeded, int Price)
{
    public bool IsAtMaximum => Level >= MaximumLevel;

    /// <summary>Whether only coins may still be missing.</summary>
    public bool HasParts => !IsAtMaximum && Parts >= PartsNeeded;

    public bool IsReady(int coins) => HasParts && coins >= Price;

    /// <summary>Nothing for a vehicle that the player doesn't own. One without a price is as good as it gets.</summary>
    public static UpgradeOffer? Of(Vehicle vehicle, InventoryManager inventoryManager, MetaConfigManager metaConfigManager)
    {
        var type = (ItemType)vehicle.vehicleItemType;
        if (inventoryManager.GetVehicleData(type) is not { } record)
        {
            return null;
        }

        var maximum = metaConfigManager.GetVehicleMaxUpgradeLevel(type);
        return record.L < maximum && metaConfigManager.GetVehicleUpgradeConfig(type, record.L) is { } next
            ? new UpgradeOffer(record.L, maximum, record.Up, next.Up, next.C)
            : new UpgradeOffer(record.L, record.L, record.Up, 0, 0);
    }
}
