using Zell.Clankers.Collections;

namespace Zell.Clankers.Presentation;

public static class VehicleManagerExtensions
{
    /// <summary>One for each type, in the order of their indices.</summary>
    public static IReadOnlyList<VehiclePresentationState> CreateAllVehiclePresentationStates(this VehicleManager vehicles) =>
    [
        .. vehicles.Vehicles.SelectMany(vehicle => vehicle.serializedPrefab.Select((_, level) =>
            new VehiclePresentationState(vehicle.prefab[Math.Min(level, vehicle.prefab.Length - 1)], vehicle.presentationStates))),
    ];
}
