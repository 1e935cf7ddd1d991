using System.Numerics;
using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

/// <summary>Turns a vehicle as it is steered.</summary>
public static class SteeringSystemLogic
{
    /// <summary>The share of the way to the wanted spin that a tick covers.</summary>
    public const float TurnInterpolation = 0.8f;

    /// <summary>Finds the spin of this tick. In the air it is the one that the vehicle has.</summary>
    public static void UpdateSteeringTurn(
        ref VehicleMechanicsStatus status,
        PhysicsWorld physics,
        int rigidbodyIndex,
        in MovementData movement,
        in PhysicsModifiersData modifiers,
        in VehicleControl control)
    {
        if (!status.IsOnGround)
        {
            status.SteeringAngularVelocity = physics.GetAngularVelocity(rigidbodyIndex);
            return;
        }

        UpdateSteeringTurn(
            ref status,
            physics,
            rigidbodyIndex,
            control,
            movement.MaxSpeed,
            movement.TurnSpeedRadians * modifiers.TurnSpeedMultiplier,
            TurnInterpolation * modifiers.TurnInterpolationMultiplier,
            movement.FastTurnMultiplier,
            keepInertiaPercent: 1);
    }

    /// <param name="status">Gets the spin.</param>
    /// <param name="physics">The world of the vehicle's body.</param>
    /// <param name="rigidbodyIndex">The vehicle's body.</param>
    /// <param name="control">What the driver does.</param>
    /// <param name="maxSpeed">The speed from which on hard turns are no faster than others.</param>
    /// <param name="turnSpeed">The spin at full steering, in radians a second.</param>
    /// <param name="turnInterpolation">The share of the way to the wanted spin that a tick covers.</param>
    /// <param name="fastTurnMultiplier">How much faster hard turns are.</param>
    /// <param name="keepInertiaPercent">How much of its other spins the vehicle keeps.</param>
    public static void UpdateSteeringTurn(
        ref VehicleMechanicsStatus status,
        PhysicsWorld physics,
        int rigidbodyIndex,
        in VehicleControl control,
        float maxSpeed,
        float turnSpeed,
        float turnInterpolation,
        float fastTurnMultiplier,
        float keepInertiaPercent)
    {
        var rotation = physics.GetRotation(rigidbodyIndex);
        var speed = Vector3.Dot(physics.GetLinearVelocity(rigidbodyIndex), rotation.Forward());
        var speedPercent = Scalar.Saturate(MathF.Abs(speed) / maxSpeed);
        var turn = CalculateTurnValue(speedPercent);
        if (MathF.Abs(control.Steering) >= 1 && (MathF.Abs(control.Throttle) >= 1 || control.Brake))
        {
            turn *= ((fastTurnMultiplier - 1) * CalculateFastTurnInterpolation(speedPercent)) + 1;
        }

        var wanted = turn * Scalar.Sign(speed) * control.Steering * turnSpeed;
        var spin = Vector3.Transform(physics.GetAngularVelocity(rigidbodyIndex), Quaternion.Conjugate(rotation));
        spin = new Vector3(spin.X * keepInertiaPercent, spin.Y + ((wanted - spin.Y) * turnInterpolation), spin.Z * keepInertiaPercent);
        status.SteeringAngularVelocity = Vector3.Transform(spin, rotation);
    }

    /// <summary>How well the wheels turn the vehicle: not at all while it stands, fully from a tenth of the top speed on.</summary>
    public static float CalculateTurnValue(float speedPercent) => speedPercent <= 0.1f ? speedPercent / 0.1f * (speedPercent / 0.1f) : 1;

    /// <summary>How much harder a hard turn is than others: less and less towards the top speed.</summary>
    public static float CalculateFastTurnInterpolation(float speedPercent)
    {
        var beyond = (speedPercent - 0.3f) / 0.7f;
        return beyond <= 0 ? 1 : 1 - (beyond * beyond);
    }

    public static void ApplySteering(in VehicleMechanicsStatus status, PhysicsWorld physics, int rigidbodyIndex) =>
        physics.SetAngularVelocity(rigidbodyIndex, status.SteeringAngularVelocity);
}
