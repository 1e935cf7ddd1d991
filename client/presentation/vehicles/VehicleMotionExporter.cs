using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Physics;

namespace Zell.Clankers.Presentation;

/// <summary>Computes how a vehicle moves once a tick, and tells it smoothly in every frame.</summary>
public sealed class VehicleMotionExporter : HcEntitySceneObjectExporter
{
    private List<VehicleMotionReceiver> receivers = [];
    private PhysicsVelocity velocity;
    private VehicleMotionData prevMotionData;
    private VehicleMotionData currMotionData;

    public override void OnCreate()
    {
        receivers = ExportSceneObject.GetAllInChildren<VehicleMotionReceiver>();
        velocity = GetComponentData<PhysicsVelocity>();
    }

    public override void OnExport()
    {
        var before = velocity;
        velocity = GetComponentData<PhysicsVelocity>();
        prevMotionData = currMotionData;
        var toLocal = Quaternion.Conjugate(Quaternion.Normalize(GetComponentData<Rotation>().Value));
        var step = HalcyonSession.GetTimeComponent().fixedDeltaTime;
        var localVelocity = Vector3.Transform(velocity.Linear, toLocal);
        currMotionData = new VehicleMotionData
        {
            LocalVelocity = localVelocity,
            LocalAcceleration = Vector3.Transform(velocity.Linear - before.Linear, toLocal) / step,
            AngularVelocity = velocity.Angular,
            AngularAcceleration = (velocity.Angular - before.Angular) / step,
            ForwardVelocityPercent = MathF.Abs(localVelocity.Z / GetComponentData<VehicleMechanicsData>().Movement.MaxSpeed),
        };
    }

    public override void OnUpdate(float frameAlpha)
    {
        var shown = VehicleMotionData.Lerp(prevMotionData, currMotionData, frameAlpha);
        foreach (var receiver in receivers)
        {
            receiver.ReceiveMotionData(shown);
        }
    }
}
