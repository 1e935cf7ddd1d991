using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Clankers.Simulation;

/// <summary>Vehicles against walls: fast and nose first they are thrown back, else they slide along.</summary>
public static partial class CollisionSystemLogic
{
    private const float MinSpeedPercentForEnviroKnockBack = 0.6f;

    /// <summary>A wall that took less of the speed than that was only brushed.</summary>
    private const float MinSpeedReductionPercentForEnviroKnockBack = 0.01f;

    private const float MaxForwardDotForEnviroKnockBackAbs = 0.8f;
    private const float MaxUpDotForEnviroKnockBack = 0.3f;
    private const float MaxWorldUpDotForEnviroKnockBack = 0.3f;

    /// <summary>In radians.</summary>
    private const float EnvCollMaxPushBackAngle = 0.7853982f;

    /// <summary>Steering less than that does not choose the side.</summary>
    private const float MinSteering = 0.1f;

    /// <summary>Whether the vehicle just drives. One that jumps or drifts is not thrown back by walls.</summary>
    public static bool CanProcessCollisionKnockBack(in VehicleMechanicsStatus status) =>
        status.ActionState == VehicleMechanicsActionStates.None;

    private static void UpdateCollisionVsEnvironment(ref VehicleCollisionStatus status, in CollidingVehicle vehicle)
    {
        ref readonly var contact = ref status.AgainstEnvironment;
        var forwardDot = Vector3.Dot(contact.Normal, contact.MyRotation.Forward());
        if (!IsWall(contact, MathF.Abs(forwardDot)))
        {
            return;
        }

        var ground = vehicle.Mechanics.GroundNormal;
        var approach = contact.MySpeed.ProjectOnPlane(ground);
        var percent = Scalar.Saturate(approach.Magnitude() / vehicle.Movement.MaxSpeed);
        var left = vehicle.Body.LinearVelocity.ProjectOnPlane(ground);
        var loss = percent - (Vector3.Dot(left, approach.NormalizedSafe()) / vehicle.Movement.MaxSpeed);
        if (CanProcessCollisionKnockBack(vehicle.Mechanics)
            && MathF.Abs(forwardDot) >= MaxForwardDotForEnviroKnockBackAbs
            && percent > MinSpeedPercentForEnviroKnockBack
            && loss >= MinSpeedReductionPercentForEnviroKnockBack)
        {
            ApplyEnvironmentKnockBack(vehicle, contact, forwardDot, percent);
            AddCollisionStun(ref status, vehicle.Data, percent);
        }
        else if (vehicle.Control.Throttle != 0)
        {
            var rotation = vehicle.Body.Rotation;
            var steering = vehicle.Control.Steering * Scalar.Sign(vehicle.Control.Throttle);
            RotateSlidingCollision(vehicle, contact, SelectSteeringValue(contact, rotation, steering), percent);

            // For the next tick the wall steers.
            AddCollisionStun(ref status, vehicle.DeltaTime);
        }
    }

    /// <summary>Whether the vehicle stands against something upright, rather than on it or under it.</summary>
    private static bool IsWall(in CollisionAgainstEnvironment contact, float forwardDot)
    {
        var upDot = MathF.Abs(Vector3.Dot(contact.Normal, contact.MyRotation.Up()));
        var worldUpDot = MathF.Abs(contact.Normal.Y);
        return forwardDot > upDot
            && forwardDot > worldUpDot
            && upDot < MaxUpDotForEnviroKnockBack
            && worldUpDot < MaxWorldUpDotForEnviroKnockBack;
    }

    /// <summary>Throws the vehicle back and to the side to which it steers or came from.</summary>
    private static void ApplyEnvironmentKnockBack(
        in CollidingVehicle vehicle, in CollisionAgainstEnvironment contact, float forwardDot, float percent)
    {
        ref readonly var knockBack = ref vehicle.Data.KnockBackVsEnvironment;
        var approach = contact.MySpeed.NormalizedSafe();
        var steering = vehicle.Control.Steering;
        var side = Scalar.Sign(
            MathF.Abs(steering) > MinSteering ? steering : Vector3.Dot(approach, Vector3.Cross(contact.Normal, float3Ext.up)));
        var direction = RotateAboutVertical(contact.Normal, side * EnvCollMaxPushBackAngle * forwardDot);

        var velocity = vehicle.Body.LinearVelocity;
        velocity -= approach * Vector3.Dot(velocity, approach);
        velocity += direction * CollisionDataUtils.GetPushBackForce(knockBack, percent);
        velocity += contact.MyRotation.Up() * (CollisionDataUtils.GetPushUpForce(knockBack, percent) * vehicle.GravityScale);
        vehicle.Body.LinearVelocity = velocity;
        Spin(vehicle, direction, side * CollisionDataUtils.GetAngularVelocity(knockBack, percent));
    }

    /// <summary>Which way the vehicle turns along the wall: as its driver wants, or as it stands to the wall already.</summary>
    private static float SelectSteeringValue(in CollisionAgainstEnvironment contact, Quaternion rotation, float steering)
    {
        var cosine = Vector3.Dot(rotation.Right(), contact.Normal);
        var along = 1 - (cosine * cosine);
        if (steering == 0)
        {
            return Scalar.Sign(cosine) * along;
        }

        return Scalar.Sign(steering) == Scalar.Sign(cosine) ? Scalar.Sign(steering) * Scalar.Max(along, MathF.Abs(steering)) : steering;
    }

    private static void RotateSlidingCollision(
        in CollidingVehicle vehicle, in CollisionAgainstEnvironment contact, float steering, float percent)
    {
        var strength = (1 - (percent * percent)) * MathF.Abs(steering);
        var spin = (vehicle.Movement.TurnSpeedRadians * strength)
            + CollisionDataUtils.GetAngularVelocity(vehicle.Data.KnockBackVsEnvironment, strength);
        vehicle.Body.AngularVelocity = vehicle.Mechanics.GroundNormal * (spin * Scalar.Sign(steering));

        var velocity = vehicle.Body.LinearVelocity;
        vehicle.Body.LinearVelocity = velocity - (contact.Normal * Scalar.Min(0, Vector3.Dot(velocity, contact.Normal)));
    }
}
