using Zell.Clankers.Collections;
using Zell.Clankers.Ui;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Road;

internal static class CollectionStats
{
    /// <summary>Shows below the collection what a vehicle can do.</summary>
    public static void Show(VehicleCollectionView view, VehicleManager vehicleManager, VehicleId id)
    {
        var vehicle = vehicleManager.GetVehicle(id);
        view.SetOffenseModuleBar(vehicle?.offense ?? 0);
        view.SetDefenseModuleBar(vehicle?.defense ?? 0);
        view.SetAgilityModuleBar(vehicle?.agility ?? 0);
        if (vehicle is not null)
        {
            view.SetStatsImage(id);
        }
    }
}

/// <summary>Tells once of each thing in an account that this version of the game doesn't know.</summary>
internal static class UnknownItems
{
    private static readonly HashSet<long> Reported = [];

    public static void Report(long itemType)
    {
        if (Reported.Add(itemType))
        {
            EngineLog.Warning($"The account has a vehicle {itemType} that this version of the game doesn't know.");
        }
    }
}
