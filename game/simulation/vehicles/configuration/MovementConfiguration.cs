using System.Numerics;
using Zell.Engine.Content;
using Zell.Engine.Maths;

namespace Zell.Clankers.Simulation;

/// <summary>How a kind of vehicle drives, jumps and turns, as authors think of it: speeds, heights and the times to reach them.</summary>
public sealed class MovementConfiguration : DataAssetVariant, IVehicleSerializable, IVehicleDeserializable
{
    /// <summary>The point of the vehicle that is put on a spawn point.</summary>
    public Vector3 spawnPositionAnchor = new(0, -1, 0);

    [AboveZero] public float maxSpeed = 35;
    [AboveZero] public float maxSpeedReverse = 25;

    // Seconds from standstill to top speed, and back again without or with the brake.
    [AboveZero] public float timeToMaxSpeed = 2;
    [AboveZero] public float timeToStop = 10;
    [AboveZero] public float timeToBrake = 1;

    public Vector3 centerOfMass = new(0, -1, 0);
    public float turnSpeedDegrees = 90;

    /// <summary>How much faster the vehicle turns when it is steered to the limit under full throttle or brake.</summary>
    public float fastTurnMultiplier = 1.5f;

    public float jumpHeight = 10;
    [AboveZero] public float jumpTimeToMaxHeight = 0.1f;

    /// <summary>Degrees a second about each axis, in the frame of the direction of travel.</summary>
    public Vector3 jumpAngularImpulse;

    public float turnJumpHeight = 5;
    [AboveZero] public float turnJumpTimeToMaxHeight = 0.1f;
    [AboveZero] public float turnSpin180Time = 0.5f;
    [AboveZero] public float driftTime = 0.5f;
    public Vector3 driftCenterOfMass = new(0, -1, 1);
    [AboveZero] public float airSpin360Time = 0.5f;

    /// <summary>The speed with which a body leaves the ground to be at a height after a time.</summary>
    public static float GetJumpImpulse(float height, float time, float gravity) => (height - (0.5f * gravity * time * time)) / time;

    /// <param name="gravity">The vertical acceleration; below 0 it is a pull down.</param>
    public MovementData ToComponentData(float gravity = VehicleMechanicsSystem.DefaultGravity) => new()
    {
        MaxSpeed = maxSpeed,
        MaxSpeedReverse = maxSpeedReverse,
        Acceleration = maxSpeed / timeToMaxSpeed,
        ReverseAcceleration = maxSpeedReverse / timeToMaxSpeed,
        Deceleration = maxSpeed / timeToStop,
        BrakeDeceleration = maxSpeed / timeToBrake,
        CenterOfMass = centerOfMass,
        SpawnPositionAnchor = spawnPositionAnchor,
        TurnSpeedRadians = turnSpeedDegrees * Scalar.DegreesToRadians,
        FastTurnMultiplier = fastTurnMultiplier,
        JumpHeight = jumpHeight,
        JumpImpulse = GetJumpImpulse(jumpHeight, jumpTimeToMaxHeight, gravity),
        JumpAngularImpulse = jumpAngularImpulse * Scalar.DegreesToRadians,
        TurnJumpImpulse = GetJumpImpulse(turnJumpHeight, turnJumpTimeToMaxHeight, gravity),
        TurnSpin180AngularVelocity = MathF.PI / turnSpin180Time,
        DriftTime = driftTime,
        DriftAngularVelocity = MathF.PI / 2 / driftTime,
        DriftCenterOfMass = driftCenterOfMass,
        AirSpinAngularVelocity = 2 * MathF.PI / airSpin360Time,
    };

    public void OnSerialize(TinkerbenchVehicle vehicle)
    {
        vehicle.ts = maxSpeed;
        vehicle.acceleration = maxSpeed / timeToMaxSpeed;
    }

    public void OnDeserialize(TinkerbenchVehicle vehicle)
    {
        maxSpeed = vehicle.ts;
        timeToMaxSpeed = vehicle.ts / vehicle.acceleration;
    }
}
