using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Brings one vehicle type into a match: its template, and the states that its gadget and its rules need.</summary>
public sealed class VehicleSimulationState(
    int typeIndex,
    HcAddressableReference<HcSerializedPrefab> vehiclePrefabReference,
    IEnumerable<HcAddressableReference<HcSerializedSessionStateFactory>> vehicleDependencyReferences) : IHcSessionState
{
    private readonly HcSerializedPrefabState vehiclePrefabState = new(new HcAddressableLoadRequest(vehiclePrefabReference, 0, true));
    private readonly HcSessionStateGroup dependencyStates =
        new([.. vehicleDependencyReferences.Select(reference => new HcLoadAddressableSessionStateState(reference, true))]);

    public int TypeIndex => typeIndex;

    /// <summary>The identity of the template, which is known when it is loaded.</summary>
    public Hash128 PrefabGuid => vehiclePrefabState.GetPrefabGuid();

    public void InitState(IHcSession session)
    {
        dependencyStates.InitState(session);
        vehiclePrefabState.InitState(session);
    }

    public void DestroyState(IHcSession session)
    {
        vehiclePrefabState.DestroyState(session);
        dependencyStates.DestroyState(session);
    }
}
