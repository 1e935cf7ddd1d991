/*
 * Compares the vehicle's status and velocity with those of the export before, and switches its
 * cameras when it lands, takes off or changes its turn jump on the ground. OnCreate takes the
 * first values, since OnExport needs something to compare with. Landing also shakes the picture,
 * if this vehicle is the watched one.
 */
using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Physics;

namespace Zell.Clankers.Presentation;

/// <summary>Chooses the vehicle's camera for the ground or the air.</summary>
public sealed class CameraStatusExporter : HcEntitySceneObjectExporter
{
    /// <summary>A jump from steeper ground, at full speed, is the kind that one does for show.</summary>
    private const float MaxUpDotForStunJump = 0.93f;

    private VehicleCameraSystem? cameraSystem;
    private CameraImpulseControl? impulses;
    private VehicleMechanicsStatus currentVehicleStatus;
    private Vector3 velocity;

    public override void OnCreate()
    {
        cameraSystem = ExportSceneObject.GetInChildren<VehicleCameraSystem>();
        impulses = cameraSystem?.Owner.GetInChildren<CameraImpulseControl>();
        currentVehicleStatus = GetComponentData<VehicleMechanicsStatus>();
        velocity = GetComponentData<PhysicsVelocity>().Linear;
    }

    public override void OnExport()
    {
        var (previous, velocityBefore) = (currentVehicleStatus, velocity);
        velocity = GetComponentData<PhysicsVelocity>().Linear;
        currentVehicleStatus = GetComponentData<VehicleMechanicsStatus>();
        var isTurnJump = VehicleMechanicsStatusUtils.IsInTurnJumpState(currentVehicleStatus);
        // In the air nothing is chosen again, so the camera picked at take-off stays until
        // landing.
        if (previous.IsOnGround == currentVehicleStatus.IsOnGround
            && (!currentVehicleStatus.IsOnGround || isTurnJump == VehicleMechanicsStatusUtils.IsInTurnJumpState(previous)))
        {
            return;
        }

        if (currentVehicleStatus.IsOnGround && !previous.IsOnGround && cameraSystem is { IsWatched: true })
        {
            // Contact may already have stopped the fall, so the lower of both speeds counts: -6
            // before and 0 now give -6.
            impulses?.GenerateLandImpulse(Vector3.UnitY * MathF.Min(velocityBefore.Y, velocity.Y));
        }

        // Leaving the ground in a turn jump keeps the ground camera.
        if (currentVehicleStatus.IsOnGround || (isTurnJump && previous.IsOnGround))
        {
            cameraSystem?.SetGroundedCameraState();
        }
        else
        {
            cameraSystem?.SetAirCameraState(IsStunJump(previous));
        }
    }

    /// <summary>
    /// Slope and wheels come from the status before take-off, the speed from now. A dot of 0.93 is
    /// a slope of about 21.6 degrees.
    /// </summary>
    private bool IsStunJump(in VehicleMechanicsStatus previous) =>
        previous is { ActionState: VehicleMechanicsActionStates.Jump, NumWheelsOnGroundPercent: < 1 }
        && GetComponentData<PhysicsVelocity>().Linear.Length() >= GetComponentData<VehicleMechanicsData>().Movement.MaxSpeed
        && Vector3.Dot(previous.GroundNormal, Vector3.UnitY) < MaxUpDotForStunJump;
}
