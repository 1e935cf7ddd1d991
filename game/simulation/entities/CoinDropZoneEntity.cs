/*
 * Pairs the marker of a drop zone, which carries its prefab's guid, with network settings: it may
 * be prespawned, but is not predicted and does not use physics.
 */
using Zell.Engine.Entities;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Marks the place where a team wants its coins.</summary>
public struct CoinDropZoneEntity : IComponent, IHcEntityPrefabReference
{
    public Hash128 PrefabGuid { get; set; }
}

public sealed class CoinDropZoneEntityAuthoring : HcEntityAuthoring<CoinDropZoneEntity>;

public sealed class CoinDropZoneNetEntityAuthoring : HcNetEntityAuthoring
{
    public override bool AllowPrespawn => true;

    public override bool IsPredicted => false;

    public override bool UsesPhysics => false;
}
