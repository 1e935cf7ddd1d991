using Zell.Engine.Entities;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

/// <summary>What is the same for all gadgets in a tick.</summary>
public readonly struct GadgetTick
{
    public required EntityManager Entities { get; init; }

    public required PhysicsWorld Physics { get; init; }

    public required ProjectileSpawnSystem Projectiles { get; init; }

    public required StunnedTargetSystem.Requester Stuns { get; init; }

    public required ImpulseSystem.Requester Impulses { get; init; }

    /// <summary>Where new projectiles are recorded.</summary>
    public required Commands Commands { get; init; }
}
