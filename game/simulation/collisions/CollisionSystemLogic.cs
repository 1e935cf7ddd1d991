using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

/// <summary>What collisions do to vehicles beyond what their bodies do to each other.</summary>
public static partial class CollisionSystemLogic
{
    /// <summary>Lets a vehicle suffer from what it touched in this tick, the other vehicle first.</summary>
    /// <param name="status">What it touched.</param>
    /// <param name="vehicle">The vehicle.</param>
    /// <param name="isStunned">Whether a gadget has stunned it.</param>
    /// <param name="isOtherStunned">Whether a gadget has stunned the vehicle that it touched.</param>
    public static void UpdateCollision(ref VehicleCollisionStatus status, in CollidingVehicle vehicle, bool isStunned, bool isOtherStunned)
    {
        if (status.StunTimer > 0)
        {
            status.StunTimer -= vehicle.DeltaTime;
        }

        if (status.AgainstVehicle.HasCollided && !status.IsStunned)
        {
            UpdateCollisionVsVehicle(ref status, vehicle, isStunned, isOtherStunned);
        }

        if (status.AgainstEnvironment.HasCollided && !status.IsStunned)
        {
            UpdateCollisionVsEnvironment(ref status, vehicle);
        }
    }

    /// <summary>Ends the tick for a vehicle: its contacts have had their effect, and the next ones count from how it moves now.</summary>
    public static void OnCollisionResolved(ref VehicleCollisionStatus status, Body body)
    {
        status.AgainstVehicle.ResolvedVehicleEntity = status.AgainstVehicle.OtherVehicleEntity;
        status.AgainstVehicle.OtherVehicleEntity = Entity.Null;
        status.AgainstEnvironment.ResolvedEnvironmentEntity = status.AgainstEnvironment.EnvironmentEntity;
        status.AgainstEnvironment.EnvironmentEntity = Entity.Null;
        status.VelocityBeforeContact = body.LinearVelocity;
        status.RotationBeforeContact = body.Rotation;
    }

    /// <summary>Keeps the vehicle from being driven for so many seconds, if it isn't for longer already.</summary>
    public static void AddCollisionStun(ref VehicleCollisionStatus status, float time) =>
        status.StunTimer = Scalar.Max(status.StunTimer, time);

    /// <summary>As the other one, for a share of the longest stun that the vehicle can suffer.</summary>
    public static void AddCollisionStun(ref VehicleCollisionStatus status, in VehicleCollisionData data, float percent) =>
        AddCollisionStun(ref status, data.StunTime * percent);

    /// <summary>Turns a vehicle about the vertical towards a direction, the faster the farther it has to turn.</summary>
    private static void Spin(in CollidingVehicle vehicle, Vector3 direction, float angularVelocity)
    {
        var target = Quaternion.LookRotationSafe(direction, float3Ext.up);
        var angle = quatExt.Angle(vehicle.Body.Rotation, target) * Scalar.DegreesToRadians;
        vehicle.Body.AngularVelocity = float3Ext.up * (angularVelocity * angle);
    }

    private static Vector3 RotateAboutVertical(Vector3 vector, float radians) =>
        Vector3.Transform(vector, Quaternion.AboutAxis(float3Ext.up, radians * Scalar.RadiansToDegrees));
}
