using Zell.Engine.Entities;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Marks what everybody sees of a player apart from the vehicle: the team, and whether the player is ready.</summary>
public struct ClankersPlayerEntity : IComponent, IHcEntityPrefabReference
{
    public Hash128 PrefabGuid { get; set; }
}

public sealed class ClankersPlayerEntityAuthoring : HcEntityAuthoring<ClankersPlayerEntity>;

public sealed class ClankersPlayerNetEntityAuthoring : HcNetEntityAuthoring
{
    public override bool AllowPrespawn => false;

    public override bool IsPredicted => true;

    public override bool UsesPhysics => false;
}
