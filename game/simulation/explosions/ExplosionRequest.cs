using System.Numerics;
using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>Asks for an explosion.</summary>
public readonly record struct ExplosionRequest
{
    /// <summary>The vehicle whose projectile it was.</summary>
    public HcNetEntityReference OriginEntity { get; init; }

    /// <summary>What the projectile hit, or none.</summary>
    public Entity TargetEntity { get; init; }

    public Vector3 Position { get; init; }

    /// <summary>The way that the projectile flew.</summary>
    public Vector3 Direction { get; init; }

    /// <summary>With 0 only what was hit is hurt.</summary>
    public float Radius { get; init; }

    public ProjectileStunData Effect { get; init; }
}
