using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Physics;

namespace Zell.Clankers.Presentation;

/// <summary>Moves the wheels between two ticks.</summary>
public sealed class VehicleSuspensionExporter : HcEntitySceneObjectExporter
{
    private const int MaxWheels = 6;

    private readonly SuspensionPresentationResult[] prevResults = new SuspensionPresentationResult[MaxWheels];
    private readonly SuspensionPresentationResult[] nextResults = new SuspensionPresentationResult[MaxWheels];
    private VehicleSuspensionVisuals? visuals;
    private VehicleControl vehicleControl;
    private int numWheels;

    public override void OnCreate()
    {
        visuals = ExportSceneObject.Get<VehicleSuspensionVisuals>();
        numWheels = Math.Min(GetComponentData<VehicleMechanicsData>().Suspension.NumPoints, MaxWheels);
        ReadResults();
        nextResults.CopyTo(prevResults, 0);
    }

    public override void OnExport()
    {
        nextResults.CopyTo(prevResults, 0);
        ReadResults();
        vehicleControl = GetComponentData<VehicleControl>();
    }

    public override void OnUpdate(float frameAlpha)
    {
        if (visuals is null)
        {
            return;
        }

        var points = GetBuffer<SuspensionPointData>();
        var (steering, throttle, deltaTime) = (vehicleControl.Steering, vehicleControl.Throttle, Runtime.Current.Time.DeltaTime);
        var forwardSpeed = Vector3.Dot(GetComponentData<PhysicsVelocity>().Linear, GetComponentData<Rotation>().Value.Forward());
        for (var wheel = 0; wheel < numWheels; wheel++)
        {
            var position = Vector3.Lerp(
                prevResults[wheel].RaycastHitPosition, nextResults[wheel].RaycastHitPosition, Math.Clamp(frameAlpha, 0, 1));
            visuals.UpdateWheel(wheel, points[wheel], position, steering, throttle, forwardSpeed, deltaTime);
        }
    }

    private void ReadResults() => GetBuffer<SuspensionPresentationResult>().Span[..numWheels].CopyTo(nextResults);
}
