using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

/// <summary>How a kind of projectile flies and where it ends. Curves go from 0, its launch, to 1, the end of its life.</summary>
public sealed record ProjectileData
{
    /// <summary>In seconds.</summary>
    public float MaxLifeTime { get; init; }

    public float Speed { get; init; }

    /// <summary>A factor of the speed; none for a speed that never changes.</summary>
    public Curve? SpeedOverTimeCurve { get; init; }

    /// <summary>Whether it turns towards its target.</summary>
    public bool Homing { get; init; }

    /// <summary>The share of the way that it turns there in each tick.</summary>
    public float HomingEffectiveness { get; init; }

    /// <summary>A factor of that share; none for a share that never changes.</summary>
    public Curve? HomingEffectivenessCurve { get; init; }

    /// <summary>How far its explosion reaches; with 0 it hits only what it meets.</summary>
    public float TargetDetectionRadius { get; init; }

    /// <summary>Its shape, and what stops it.</summary>
    public Collider Collider { get; init; } = new();
}
