/*
 * Pairs the marker of a coin, which carries its prefab's guid, with network settings: it may be
 * prespawned, is predicted and uses physics.
 */
using Zell.Engine.Entities;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Marks a coin.</summary>
public struct CoinEntity : IComponent, IHcEntityPrefabReference
{
    public Hash128 PrefabGuid { get; set; }
}

public sealed class CoinEntityAuthoring : HcEntityAuthoring<CoinEntity>;

public sealed class CoinNetEntityAuthoring : HcNetEntityAuthoring
{
    public override bool AllowPrespawn => true;

    public override bool IsPredicted => true;

    public override bool UsesPhysics => true;
}
