namespace Zell.Clankers.Simulation;

/// <summary>Knows the numbers of vehicle types.</summary>
public interface IVehicleIndexProvider
{
    /// <summary>The type that a vehicle of that name is at that level; below 0 if there is none.</summary>
    int GetVehicleIndex(string vehicleType, int vehicleLevel);
}
