using System.Numerics;

namespace Zell.Clankers.Simulation;

/// <summary>A push, seen in the direction in which it goes: x to its right, y up, z along it.</summary>
public record struct ImpulseData
{
    public Vector3 Force;

    /// <summary>In radians.</summary>
    public Vector3 AngularForce;

    /// <summary>Up to which distance the push has its full strength, and where it has none left.</summary>
    public Vector2 Range;

    /// <summary>Whether light and heavy targets get the same change of speed.</summary>
    public bool IgnoreMass;

    /// <summary>The share of its speed that the target keeps.</summary>
    public float CancelInertiaPercent;

    /// <summary>From 0, straight away from the origin, to 1, along the direction of the request.</summary>
    public float PositionalVsInertialDirection;
}
