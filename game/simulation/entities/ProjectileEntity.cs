/*
 * Pairs the marker of a projectile, which carries its prefab's guid, with network settings: it may
 * be prespawned and is predicted, but does not use physics.
 */
using Zell.Engine.Entities;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Marks what a gadget has shot.</summary>
public struct ProjectileEntity : IComponent, IHcEntityPrefabReference
{
    public Hash128 PrefabGuid { get; set; }
}

public sealed class ProjectileEntityAuthoring : HcEntityAuthoring<ProjectileEntity>;

public sealed class ProjectileNetEntityAuthoring : HcNetEntityAuthoring
{
    public override bool AllowPrespawn => true;

    public override bool IsPredicted => true;

    public override bool UsesPhysics => false;
}
