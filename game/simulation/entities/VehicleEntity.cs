/*
 * Pairs the marker of a vehicle, which carries its prefab's guid, with network settings: it is
 * predicted and uses physics, but may not be prespawned.
 */
using Zell.Engine.Entities;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Marks a vehicle. Every player drives one.</summary>
public struct VehicleEntity : IComponent, IHcEntityPrefabReference
{
    public Hash128 PrefabGuid { get; set; }
}

public sealed class VehicleEntityAuthoring : HcEntityAuthoring<VehicleEntity>;

public sealed class VehicleNetEntityAuthoring : HcNetEntityAuthoring
{
    public override bool AllowPrespawn => false;

    public override bool IsPredicted => true;

    public override bool UsesPhysics => true;
}
