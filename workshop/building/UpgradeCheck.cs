using Zell.Clankers.Accounts;
using Zell.Clankers.Collections;
using Zell.Engine.Content;

namespace Zell.Clankers.Workshop;

/// <summary>Finds levels of vehicles that are sold but not described, or the other way round.</summary>
internal static class UpgradeCheck
{
    public static void Check(JsonValue json, object asset)
    {
        if (asset is Vehicle vehicle
            && Items.All.Vehicles.Contains(vehicle.vehicleItemType)
            && vehicle.vehicleUpgradesDefinition.vehicleUpgradeDefinitions.Count is var described
            && described != Items.All.HighestLevel)
        {
            throw json["vehicleUpgradesDefinition"]["vehicleUpgradeDefinitions"]
                .Error($"The table has {described} levels, but the prices in items.json lead to level {Items.All.HighestLevel}.");
        }
    }
}
