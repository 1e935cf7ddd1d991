using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>The flight of a projectile.</summary>
public struct ProjectileComponent : IComponent
{
    public ProjectileData ProjectileData;

    /// <summary>The seconds left. Without any it has exploded, and on a client waits for the server to take it away.</summary>
    public float LifeTime;

    /// <summary>What ended its flight, if anything did.</summary>
    public Entity CollidedEntity;

    /// <summary>From 0, its launch, to 1, the end of its life.</summary>
    public readonly float LifeTimePercent => Scalar.Saturate(1 - (LifeTime / ProjectileData.MaxLifeTime));
}

/// <summary>What a projectile turns to, if it can.</summary>
public struct ProjectileTargetComponent : IComponent
{
    public HcNetEntityReference Value;
}

/// <summary>The vehicle that launched a projectile.</summary>
public struct ProjectileOwner : IComponent
{
    public HcNetEntityReference Value;
}

/// <summary>What a projectile does to those it hits.</summary>
public struct ProjectileStunData : IComponent
{
    public int StunnedStateId;
    public DamageData DamageData;
    public ImpulseData ImpulseData;
}

/// <summary>Which of the match's kinds of projectiles it is.</summary>
public struct ProjectileTypeIdentifier : IComponent
{
    public int Value;
}
