using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Lets content say which vehicles a bare session has. Who chooses none gets the first.</summary>
public sealed class VehicleSimulationPrefabsLoaderStateFactory : HcSerializedSessionStateFactory
{
    public HcAddressableReference<HcSerializedPrefab>[] vehicles = [];

    public override IHcSessionState Create() =>
        new VehicleSimulationPrefabsLoaderState([.. vehicles.Select((vehicle, index) => new VehicleSimulationState(index, vehicle, []))]);
}
