using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Physics;

namespace Zell.Clankers.Presentation;

/// <summary>Tells what the ground does to a vehicle.</summary>
public sealed class VehiclePhysicsModifiersExporter : HcEntitySceneObjectExporter
{
    private List<VehiclePhysicsModifiersReceiver> receivers = [];

    public override void OnCreate() => receivers = ExportSceneObject.GetAllInChildren<VehiclePhysicsModifiersReceiver>();

    public override void OnExport()
    {
        ref readonly var status = ref GetComponentData<VehicleMechanicsStatus>();
        var forwardSpeed = Vector3.Dot(GetComponentData<PhysicsVelocity>().Linear, GetComponentData<Rotation>().Value.Forward());
        var speedPercent = forwardSpeed / GetComponentData<VehicleMechanicsData>().Movement.MaxSpeed;
        foreach (var receiver in receivers)
        {
            receiver.ReceiveNewStatus(status.IsOnGround, status.PhysicsModifiers, speedPercent, GetComponentData<HealthComponent>().Health);
        }
    }
}
