using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Marks a turret that stands by itself. No match has any yet, so turrets do not travel.</summary>
public struct TurretEntity : IComponent, IHcEntityPrefabReference
{
    public Hash128 PrefabGuid { get; set; }
}

public sealed class TurretEntityAuthoring : HcEntityAuthoring<TurretEntity>;
