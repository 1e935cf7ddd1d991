using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Brings all vehicle types of a match, and tells the spawn system which template belongs to which type.</summary>
public sealed class VehicleSimulationPrefabsLoaderState(
    IReadOnlyList<VehicleSimulationState> vehicleSimulationStates,
    IVehicleIndexProvider? vehicleIndexProvider = null) : HcSessionStateGroup([.. vehicleSimulationStates])
{
    private bool isDestroyed;

    /// <summary>Knows the types by their names; may be missing.</summary>
    public IVehicleIndexProvider? VehicleIndexProvider => vehicleIndexProvider;

    public override void InitState(IHcSession session)
    {
        base.InitState(session);

        // Changes wait for what is being loaded, so all templates are there by then.
        session.QueueWorldModifier((_, context) => RegisterVehicleTypes(context, session.GetSessionState<IVehicleOwnership>()));
    }

    public override void DestroyState(IHcSession session)
    {
        isDestroyed = true;
        base.DestroyState(session);
    }

    private void RegisterVehicleTypes(IHcWorldModifyContext context, IVehicleOwnership? ownership)
    {
        if (isDestroyed)
        {
            return;
        }

        var spawnSystem = context.RequestSystem<VehicleSpawnSystem>();
        spawnSystem.Ownership = ownership;
        foreach (var vehicle in vehicleSimulationStates)
        {
            spawnSystem.RegisterPrefabGuidForVehicleTypeIndex(vehicle.TypeIndex, vehicle.PrefabGuid);
        }
    }
}
