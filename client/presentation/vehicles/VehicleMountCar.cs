using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>A seat behind a steering wheel.</summary>
public sealed class VehicleMountCar : VehicleMountBase
{
    public Transform? steeringWheelRoot;

    public Vector3 steeringWheelRotationAxis = Vector3.UnitY;

    /// <summary>In degrees to either side.</summary>
    public float steeringWheelRotationRange = 45;

    private Quaternion steeringWheelInitialRotation;

    protected override void OnAwake()
    {
        base.OnAwake();
        steeringWheelInitialRotation = steeringWheelRoot?.LocalRotation ?? Quaternion.Identity;
    }

    protected override void SetVehicleControl(in VehicleControl vehicleControl)
    {
        if (steeringWheelRoot is not null)
        {
            var turn = steeringWheelRotationAxis * vehicleControl.Steering * steeringWheelRotationRange;
            steeringWheelRoot.LocalRotation = steeringWheelInitialRotation * Quaternion.FromEuler(turn);
        }
    }
}
