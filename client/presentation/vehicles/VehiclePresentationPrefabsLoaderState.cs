using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>
/// Keeps the visuals of the vehicle types in the match loaded. A type that no vehicle is of stays, until another one needs its place.
/// </summary>
/// <param name="vehiclePresentationStates">One for each type, in the order of their indices.</param>
/// <param name="maxLoadedPrefabs">How many may stay. If more are in use at one time, more are loaded.</param>
public sealed class VehiclePresentationPrefabsLoaderState(
    IReadOnlyList<VehiclePresentationState> vehiclePresentationStates,
    int maxLoadedPrefabs) : IHcSessionState
{
    private readonly List<LoadedVehicle> loadedVehicles = [];
    private readonly List<int> vehicleIndicesToLoad = [];
    private IHcSession session = null!;
    private Query vehicleQuery = null!;

    public void InitState(IHcSession halcyonSession)
    {
        session = halcyonSession;
        vehicleQuery = session.EntityManager.Query<VehicleEntity, VehicleTypeIdentifier>();
        session.AddPostFinalFixedStepCallback(CountVehicles);
    }

    public void DestroyState(IHcSession halcyonSession)
    {
        session.RemovePostFinalFixedStepCallback(CountVehicles);
        foreach (var vehicle in loadedVehicles)
        {
            vehiclePresentationStates[vehicle.Index].DestroyState(session);
        }

        loadedVehicles.Clear();
    }

    public void LoadVehicle(int vehicleIndex)
    {
        if (PlaceOf(vehicleIndex) >= 0)
        {
            return;
        }

        var place = loadedVehicles.Count == maxLoadedPrefabs ? loadedVehicles.FindIndex(vehicle => vehicle.Count == 0) : -1;
        if (place >= 0)
        {
            vehiclePresentationStates[loadedVehicles[place].Index].DestroyState(session);
            loadedVehicles[place] = new LoadedVehicle(vehicleIndex, 0);
        }
        else
        {
            loadedVehicles.Add(new LoadedVehicle(vehicleIndex, 0));
        }

        vehiclePresentationStates[vehicleIndex].InitState(session);
    }

    private void CountVehicles(float fixedDeltaTime, uint simulationTick)
    {
        for (var place = 0; place < loadedVehicles.Count; place++)
        {
            loadedVehicles[place] = loadedVehicles[place] with { Count = 0 };
        }

        foreach (var vehicle in vehicleQuery)
        {
            var index = vehicle.Read<VehicleTypeIdentifier>().Value;
            if (PlaceOf(index) is >= 0 and var place)
            {
                loadedVehicles[place] = loadedVehicles[place] with { Count = loadedVehicles[place].Count + 1 };
            }
            else
            {
                vehicleIndicesToLoad.Add(index);
            }
        }

        foreach (var index in vehicleIndicesToLoad)
        {
            LoadVehicle(index);
        }

        vehicleIndicesToLoad.Clear();
    }

    private int PlaceOf(int vehicleIndex)
    {
        for (var place = 0; place < loadedVehicles.Count; place++)
        {
            if (loadedVehicles[place].Index == vehicleIndex)
            {
                return place;
            }
        }

        return -1;
    }

    /// <param name="Index">Of the vehicle type.</param>
    /// <param name="Count">How many vehicles of the type there are.</param>
    private readonly record struct LoadedVehicle(int Index, int Count);
}
