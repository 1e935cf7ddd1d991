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
        Body body,
        in MovementData movement,
        in PhysicsModifiersData modifiers,
        in VehicleControl control)
    {
        if (!status.IsOnGround)
        {
            status.SteeringAngularVelocity = body.AngularVelocity;
            return;
        }

        UpdateSteeringTurn(
            ref status,
            body,
            control,
            movement.MaxSpeed,
            movement.TurnSpeedRadians * modifiers.TurnSpeedMultiplier,
            TurnInterpolation * modifiers.TurnInterpolationMultiplier,
            movement.FastTurnMultiplier,
            keepInertiaPercent: 1);
    }

    /// <param name="status">Gets the spin.</param>
    /// <param name="body">The vehicle's body.</param>
    /// <param name="control">What the driver does.</param>
    /// <param name="maxSpeed">The speed from which on hard turns are no faster than others.</param>
    /// <param name="turnSpeed">The spin at full steering, in radians a second.</param>
    /// <param name="turnInterpolation">The share of the way to the wanted spin that a tick covers.</param>
    /// <param name="fastTurnMultiplier">How much faster hard turns are.</param>
    /// <param name="keepInertiaPercent">How much of its other spins the vehicle keeps.</param>
    public static void UpdateSteeringTurn(
        ref VehicleMechanicsStatus status,
        Body body,
        in VehicleControl control,
        float maxSpeed,
        float turnSpeed,
        float turnInterpolation,
        float fastTurnMultiplier,
        float keepInertiaPercent)
    {
        var rotation = body.Rotation;
        var speed = Vector3.Dot(body.LinearVelocity, rotation.Forward());
        var speedPercent = Scalar.Saturate(MathF.Abs(speed) / maxSpeed);
        var turn = CalculateTurnValue(speedPercent);
        if (MathF.Abs(control.Steering) >= 1 && (MathF.Abs(control.Throttle) >= 1 || control.Brake))
        {
            turn *= ((fastTurnMultiplier - 1) * CalculateFastTurnInterpolation(speedPercent)) + 1;
        }

        var wanted = turn * Scalar.Sign(speed) * control.Steering * turnSpeed;
        var spin = Vector3.Transform(body.AngularVelocity, Quaternion.Conjugate(rotation));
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

    public static void ApplySteering(in VehicleMechanicsStatus status, Body body) =>
        body.AngularVelocity = status.SteeringAngularVelocity;
}
