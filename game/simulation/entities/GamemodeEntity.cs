/*
 * Pairs the marker of the match state, which carries its prefab's guid, with network settings: it
 * is predicted, but may not be prespawned and does not use physics.
 */
using Zell.Engine.Entities;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Marks the one entity that holds the state of the match.</summary>
public struct GamemodeEntity : IComponent, IHcEntityPrefabReference
{
    public Hash128 PrefabGuid { get; set; }
}

public sealed class GamemodeEntityAuthoring : HcEntityAuthoring<GamemodeEntity>;

public sealed class GamemodeNetEntityAuthoring : HcNetEntityAuthoring
{
    public override bool AllowPrespawn => false;

    public override bool IsPredicted => true;

    public override bool UsesPhysics => false;
}
