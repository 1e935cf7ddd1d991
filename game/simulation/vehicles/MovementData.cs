using System.Numerics;

namespace Zell.Clankers.Simulation;

/// <summary>How a vehicle drives, in the figures that the rules calculate with. Angles are in radians.</summary>
public struct MovementData
{
    public float MaxSpeed;
    public float MaxSpeedReverse;
    public float Acceleration;
    public float ReverseAcceleration;

    /// <summary>Without throttle.</summary>
    public float Deceleration;

    public float BrakeDeceleration;

    /// <summary>In the vehicle's own space, while it does nothing special.</summary>
    public Vector3 CenterOfMass;

    /// <summary>The point of the vehicle that is put on a spawn point.</summary>
    public Vector3 SpawnPositionAnchor;

    public float TurnSpeedRadians;

    /// <summary>For steering to the limit under full throttle or brake.</summary>
    public float FastTurnMultiplier;

    public float JumpHeight;

    /// <summary>The speed with which a jump leaves the ground.</summary>
    public float JumpImpulse;

    /// <summary>The spin that a jump gives, for a mass of 1, in the frame of the direction of travel.</summary>
    public Vector3 JumpAngularImpulse;

    public float TurnJumpImpulse;
    public float TurnSpin180AngularVelocity;
    public float DriftTime;

    /// <summary>On average: a drift begins twice as fast and ends at rest.</summary>
    public float DriftAngularVelocity;

    public Vector3 DriftCenterOfMass;
    public float AirSpinAngularVelocity;
}
