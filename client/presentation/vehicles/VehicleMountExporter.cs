using Zell.Clankers.Simulation;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Gives a vehicle the pilot of its player, and tells the pilot what happens.</summary>
public sealed class VehicleMountExporter : HcEntitySceneObjectExporter
{
    private VehicleMountBase? mountVisuals;
    private int pilotPrefabInstanceId;
    private int playerId;
    private IHcPlayer? player;
    private VehicleCollisionEventDispatcher collisions = null!;
    private StunnedStateEventDispatcher stuns = null!;

    public override void OnCreate()
    {
        mountVisuals = ExportSceneObject.GetInChildren<VehicleMountBase>();
        stuns = new StunnedStateEventDispatcher(GetComponentData<StunnableComponent>());
        collisions = new VehicleCollisionEventDispatcher(
            GetComponentData<VehicleMechanicsStatus>(), GetComponentData<VehicleCollisionStatus>());
        if (mountVisuals is not null)
        {
            stuns.OnStartStunnedState += mountVisuals.OnGadgetHit;
            collisions.OnCollision += mountVisuals.OnCollision;
            collisions.OnLand += mountVisuals.OnLand;
        }
    }

    public override void OnExport()
    {
        SeatPilot();
        mountVisuals?.OnExport(GetComponentData<VehicleControl>());
        stuns.ProcessNextTargetState(GetComponentData<StunnableComponent>().AsSeen());
        collisions.ProcessNextVehicleStatus(GetComponentData<VehicleMechanicsStatus>(), GetComponentData<VehicleCollisionStatus>());
    }

    private void SeatPilot()
    {
        var ownerId = GetComponentData<HcOwnedByPlayer>().playerId;
        if (ownerId == 0)
        {
            return;
        }

        if (ownerId != playerId)
        {
            player = HalcyonSession.GetPlayerWithId(ownerId);
            playerId = player is null ? 0 : ownerId;
        }

        if (player?.GetPlayerState<PilotPlayerState>()?.LoadedPrefab is { } pilot && pilot.Id != pilotPrefabInstanceId)
        {
            pilotPrefabInstanceId = pilot.Id;
            mountVisuals?.OnNewPilotPrefabRequested(pilot);
        }
    }
}
