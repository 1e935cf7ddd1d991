using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Clankers.Simulation;

/// <summary>What a kind of stun does, in the figures that the rules calculate with.</summary>
public record struct StunnedStateData
{
    public float Duration;

    /// <summary>Whether the vehicle can't be driven.</summary>
    public bool DisableMechanics;

    public bool CanBeTarget;

    /// <summary>How much more gadgets like to aim at a vehicle that is stunned already.</summary>
    public float BeingATargetPreference;

    /// <summary>The share of the horizontal speed that is lost during the stun.</summary>
    public float StopMomentumPercent;

    /// <summary>Below 1 the vehicle floats, within the two ranges that follow.</summary>
    public float GravityFactor;

    public Vector2 VerticalVelocityRange;

    /// <summary>Heights in the world, not above the ground.</summary>
    public Vector2 HeightRange;

    public StunnedStateRotationAnimationData YawAnimationData;
    public StunnedStateRotationAnimationData PitchAnimationData;
    public StunnedStateRotationAnimationData RollAnimationData;
}

/// <summary>How a stunned vehicle spins about one axis of the world.</summary>
/// <param name="Animation">A factor of the spin by how far the stun has come; null for no spin.</param>
/// <param name="AngularVelocity">In radians a second.</param>
/// <param name="AbsoluteRotation">Whether the spin replaces what the vehicle has, instead of adding to it.</param>
public readonly record struct StunnedStateRotationAnimationData(Curve? Animation, float AngularVelocity, bool AbsoluteRotation)
{
    public bool Enabled => AngularVelocity != 0;
}
