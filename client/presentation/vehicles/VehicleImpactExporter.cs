using System.Numerics;
using Zell.Clankers.Simulation;

namespace Zell.Clankers.Presentation;

/// <summary>Tells a vehicle where it was hit hard, and when it lands.</summary>
public sealed class VehicleImpactExporter : HcEntitySceneObjectExporter
{
    private VehicleCollisionEventDispatcher events = null!;
    private VehicleImpactVisuals? visuals;

    public override void OnCreate()
    {
        visuals = ExportSceneObject.Get<VehicleImpactVisuals>();
        events = new VehicleCollisionEventDispatcher(
            GetComponentData<VehicleMechanicsStatus>(), GetComponentData<VehicleCollisionStatus>());
        events.OnCollision += () => visuals?.OnCollision(FindObstacle());
        events.OnLand += airTime => visuals?.OnLand(airTime);
    }

    public override void OnExport() =>
        events.ProcessNextVehicleStatus(GetComponentData<VehicleMechanicsStatus>(), GetComponentData<VehicleCollisionStatus>());

    /// <summary>The direction in which it lies.</summary>
    private Vector3 FindObstacle()
    {
        ref readonly var collision = ref GetComponentData<VehicleCollisionStatus>();
        return collision.AgainstVehicle.HasResolvedCollision
            ? collision.AgainstVehicle.DirToCollidedVehicle
            : -collision.AgainstEnvironment.Normal;
    }
}
