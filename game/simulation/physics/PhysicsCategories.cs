namespace Zell.Clankers.Simulation;

/// <summary>What there is to bump into, as bits of a collision filter. Content names them: "Level, Prop".</summary>
[Flags]
public enum PhysicsCategories : uint
{
    None = 0,
    Level = 1 << 0,
    Vehicle = 1 << 1,
    Prop = 1 << 2,
    Coin = 1 << 3,
    Projectile = 1 << 4,
    Trigger = 1 << 5,

    /// <summary>Keeps vehicles and things on the level. Nobody sees it, and shots and cameras pass through.</summary>
    Barrier = 1 << 6,
    Everything = ~0u,
}
