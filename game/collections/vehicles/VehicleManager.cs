using Zell.Clankers.Simulation;
using Zell.Engine.Content;

namespace Zell.Clankers.Collections;

/// <summary>The vehicles of the game. Peers know a vehicle by its place in the list.</summary>
public sealed class VehicleManagerSettings : DataAsset
{
    public List<Vehicle> vehicles = [];
}

/// <summary>Knows the vehicles, and which of them is driven next. A vehicle at each of its levels is a type of its own in a match.</summary>
public sealed class VehicleManager(VehicleManagerSettings settings) : IContentListProvider, IVehicleIndexProvider
{
    /// <summary>How many templates each vehicle has.</summary>
    public const int VehicleLevels = 11;

    /// <summary>The name of the vehicle that the player drives in the next match.</summary>
    public string VehicleToPlay
    {
        get;
        set => (field, LevelToPlay, Choices) = (value, 0, []);
    } = "";

    /// <summary>The level at which he has it, from 0 on. Another vehicle begins at 0.</summary>
    public int LevelToPlay { get; set; }

    /// <summary>All vehicles that he has chosen for it: after a loss he may come back with any of them.</summary>
    public IReadOnlyList<VehicleChoice> Choices { get; private set; } = [];

    public IReadOnlyList<Vehicle> Vehicles => settings.vehicles;

    public IReadOnlyList<string> GetContentNamesList() => [.. settings.vehicles.Select(vehicle => vehicle.vehicleName)];

    public IReadOnlyList<VehicleId> GetContentIdsList() => [.. settings.vehicles.Select(vehicle => vehicle.VehicleId)];

    public Vehicle? GetVehicle(string vehicleName) => settings.vehicles.Find(vehicle => vehicle.vehicleName == vehicleName);

    public Vehicle? GetVehicle(VehicleId vehicleId) => settings.vehicles.Find(vehicle => vehicle.VehicleId == vehicleId);

    /// <param name="itemType">What the inventory calls it.</param>
    public Vehicle? GetVehicle(int itemType) => settings.vehicles.Find(vehicle => (int)vehicle.vehicleItemType == itemType);

    /// <summary>Adds one to the <see cref="Choices"/>. Say <see cref="VehicleToPlay"/> first.</summary>
    public void AddChoice(Vehicle vehicle, int level) =>
        Choices = [.. Choices, new VehicleChoice(vehicle.VehicleId, GetVehicleIndex(vehicle.vehicleName, level))];

    /// <summary>The vehicle that a type is of; null if there is no such type.</summary>
    public Vehicle? GetVehicleOfType(int typeIndex) => typeIndex < 0 ? null : settings.vehicles.ElementAtOrDefault(typeIndex / VehicleLevels);

    /// <summary>The type of a vehicle at a level from 0 to 10; -1 if there is none.</summary>
    public int GetVehicleIndex(string vehicleName, int level) =>
        level < VehicleLevels && settings.vehicles.FindIndex(vehicle => vehicle.vehicleName == vehicleName) is >= 0 and var position
            ? (position * VehicleLevels) + level
            : -1;

    public IReadOnlyList<int> GetAllVehicleIdsForLevel(int level) =>
        [.. settings.vehicles.Select((_, position) => (position * VehicleLevels) + level)];

    public IReadOnlyList<int> GetAllVehicleIndexes() => [.. Enumerable.Range(0, settings.vehicles.Sum(vehicle => vehicle.serializedPrefab.Length))];

    /// <summary>One for each type, in the order of their indices.</summary>
    public IReadOnlyList<VehicleSimulationState> CreateAllVehicleSimulationStates() =>
    [
        .. settings.vehicles
            .SelectMany(vehicle => vehicle.serializedPrefab, (vehicle, template) => (vehicle, template))
            .Select((type, index) => new VehicleSimulationState(index, type.template, type.vehicle.simulationStates)),
    ];
}
