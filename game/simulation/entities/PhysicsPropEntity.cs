/*
 * Pairs the marker of a movable prop, which carries its prefab's guid, with network settings: like
 * a coin, it may be prespawned, is predicted and uses physics.
 */
using Zell.Engine.Entities;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Marks a thing of the level that can be pushed around.</summary>
public struct PhysicsPropEntity : IComponent, IHcEntityPrefabReference
{
    public Hash128 PrefabGuid { get; set; }
}

public sealed class PhysicsPropEntityAuthoring : HcEntityAuthoring<PhysicsPropEntity>;

public sealed class PhysicsPropNetEntityAuthoring : HcNetEntityAuthoring
{
    public override bool AllowPrespawn => true;

    public override bool IsPredicted => true;

    public override bool UsesPhysics => true;
}
