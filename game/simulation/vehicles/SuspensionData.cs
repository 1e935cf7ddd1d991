using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

/// <summary>What all springs of a vehicle have in common.</summary>
public struct SuspensionData
{
    /// <summary>What counts as ground.</summary>
    public CollisionFilter CollisionFilter;

    public float Stiffness;

    /// <summary>A factor by how far the spring is pressed together, from 0 to 1.</summary>
    public Curve StiffnessEffectiveness;

    public float Dampening;

    /// <inheritdoc cref="StiffnessEffectiveness"/>
    public Curve DampeningEffectiveness;

    public int NumPoints;
}

/// <summary>One spring of a vehicle, in the vehicle's own space.</summary>
public struct SuspensionPointData : IBufferElement
{
    public Vector3 LocalPosition;

    /// <summary>Of length 1.</summary>
    public Vector3 Direction;

    /// <summary>The length of the spring when nothing presses it.</summary>
    public float RaycastLength;
}

/// <summary>Where the wheel of a spring is seen.</summary>
public struct SuspensionPresentationResult : IBufferElement
{
    /// <summary>The share of the spring's length that is left above the ground; 1 in the air.</summary>
    public float RaycastHitLengthPercent;

    /// <summary>Where the spring meets the ground, or ends in the air.</summary>
    public Vector3 RaycastHitPosition;
}
